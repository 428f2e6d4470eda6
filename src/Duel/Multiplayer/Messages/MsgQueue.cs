using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Carries out what the other player's game tells of its turn, one after the other. The turn passes here only once all is still; what was told after that waits behind it.
/// </summary>
public sealed class MsgQueue : MonoSingleton<MsgQueue>
{
    /// <summary>More than a game says in two turns. Whoever says more isn't heard.</summary>
    private const int MaxSteps = 2000;

    private readonly Queue<Func<bool>> steps = [];
    private double waitsSince;

    /// <summary>So many steps wait.</summary>
    public int Count => steps.Count;

    /// <summary>Seconds that the first of them has waited.</summary>
    public double Waited => Time.UnscaledNow - waitsSince;

    /// <param name="step">Tried in each frame until it has been done.</param>
    public void Add(Func<bool> step)
    {
        if (steps.Count == MaxSteps) return;
        steps.Enqueue(step);
        if (steps.Count > 1) return;
        waitsSince = Time.UnscaledNow;
        Go();
    }

    protected override void OnFrame() => Go();

    protected override void Dispose() { }

    /// <summary>Not before the round has begun here too. Each leaves the queue when it is done, so that nothing that it sets off overtakes the rest.</summary>
    private void Go()
    {
        if (!RoundController.Exists || !RoundController.I.IsStarted) return;
        while (steps.TryPeek(out var step) && step())
        {
            steps.Dequeue();
            waitsSince = Time.UnscaledNow;
        }
    }
}
