using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Carries out what the other player's game tells of its turn, one after the other. The turn passes here only once all is still; what was told after that waits behind it.
/// </summary>
public sealed class MsgOrder : MonoSingleton<MsgOrder>
{
    private readonly Queue<(Func<bool> IsReady, Action Action)> steps = [];

    /// <summary>Something has to wait.</summary>
    public bool IsBusy => steps.Count > 0;

    public void Add(Func<bool> isReady, Action action)
    {
        steps.Enqueue((isReady, action));
        if (steps.Count == 1) Go();
    }

    protected override void OnFrame() => Go();

    protected override void Dispose() { }

    /// <summary>Each leaves the queue when it is done, so that nothing that it sets off overtakes the rest.</summary>
    private void Go()
    {
        while (steps.TryPeek(out var step) && step.IsReady())
        {
            step.Action();
            steps.Dequeue();
        }
    }
}
