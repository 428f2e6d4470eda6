using System.Collections;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>Runs each <see cref="IPostTurnStep"/> between two turns, one after another in the order they were added.</summary>
public sealed class PostTurnStep : MonoSingleton<PostTurnStep>
{
    private readonly List<IPostTurnStep?> steps = [];

    public new bool IsRunning { get; private set; }

    public void Add(IPostTurnStep step) => steps.Add(step);

    public void Run() => StartRoutine(RunSteps());

    protected override void Dispose() { }

    private IEnumerator RunSteps()
    {
        IsRunning = true;
        try
        {
            for (int i = 0; i < steps.Count; i++)
            {
                var step = steps[i]!;
                RunGuarded(step.Begin);
                while (step.IsActing) yield return null;

                if (!step.IsOneShot) continue;
                steps[i] = null;
                RunGuarded(step.Dispose);
            }
        }
        finally
        {
            steps.RemoveAll(static step => step is null);
            IsRunning = false;
        }
    }

    /// <summary>Methods that only the authoritative client may call.</summary>
    public static class Master
    {
        /// <summary>Runs all steps on both clients.</summary>
        public static void Run()
        {
            // Some steps depend on the archers' health.
            foreach (var side in (ReadOnlySpan<Side>)[Side.Left, Side.Right])
                foreach (var archer in RoundController.I.GetArchers(side)) archer.Notifier.SendHits();

            I.Run();
            MsgRouter.Send(MsgCodeName.OnPostTurnStep);
        }
    }
}
