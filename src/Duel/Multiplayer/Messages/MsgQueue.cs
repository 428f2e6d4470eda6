using Kelthorn.Battle;
using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Multiplayer;

/// <summary>
/// Applies timed messages from the opponent's client one after another. If one has to wait, so do all later ones. For example, a new turn
/// only starts once everything has come to rest.
/// </summary>
public sealed class MsgQueue : MonoSingleton<MsgQueue>
{
    /// <summary>Maximum number of queued steps. Any further steps are dropped. Even two normal turns never need this many.</summary>
    private const int MaxSteps = 2000;

    private readonly Queue<Func<bool>> steps = [];
    private double waitStart;

    public int Count => steps.Count;

    /// <summary>How long the first step in the queue has been waiting, in seconds.</summary>
    public double WaitSeconds => Time.UnscaledNow - waitStart;

    /// <summary>Queues a step, such as applying a message. It runs immediately if no others are waiting.</summary>
    /// <param name="step">Called every frame until it returns true.</param>
    public void Add(Func<bool> step)
    {
        if (steps.Count == MaxSteps) return;
        steps.Enqueue(step);
        if (steps.Count > 1) return;

        waitStart = Time.UnscaledNow;
        RunSteps();
    }

    protected override void OnFrame() => RunSteps();

    protected override void Dispose() { }

    /// <summary>Runs the steps in order until one has to wait. Does nothing before the round has started.</summary>
    private void RunSteps()
    {
        if (!RoundController.Exists || !RoundController.I.IsStarted) return;
        while (steps.TryPeek(out var step) && step())
        {
            // A step stays in the queue until it is done. Otherwise, a step that it adds could run before it has finished.
            steps.Dequeue();
            waitStart = Time.UnscaledNow;
        }
    }
}
