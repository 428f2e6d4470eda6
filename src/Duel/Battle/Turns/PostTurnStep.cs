using System.Collections;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>What the level and its bonuses do between two turns, one after the other in the order in which they were added.</summary>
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
                Guarded(step.Begin);
                while (step.IsActing) yield return null;
                if (!step.IsOneShot) continue;
                steps[i] = null;
                Guarded(step.Dispose);
            }
        }
        finally
        {
            steps.RemoveAll(static step => step is null);
            IsRunning = false;
        }
    }

    /// <summary>What only the shooter's game does.</summary>
    public static class Master
    {
        /// <summary>Here and in the other player's game.</summary>
        public static void Run()
        {
            I.Run();
            MsgRouter.Send(MsgCodeName.OnPostTurnStep);
        }
    }
}
