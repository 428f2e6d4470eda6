using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Morvek.Common.Async;

namespace Kelthorn.Level;

/// <summary>A bonus that changes both archers: it waits until the shot that has won it is over. If that has decided the round nothing comes of it.</summary>
/// <param name="isEquality">See <see cref="OpponentTurnBudget.ExpectSharing"/>.</param>
/// <param name="act">What it does, while one sees both.</param>
internal sealed class BonusStep(bool isEquality, Action act) : IPostTurnStep
{
    /// <summary>Seconds before and after it.</summary>
    private const float LookTime = 1;

    public bool IsOneShot => true;

    public bool IsActing { get; private set; }

    public void Begin()
    {
        if (RoundController.I.IsEnded) return;
        IsActing = true;
        OpponentTurnBudget.Current?.ExpectSharing(isEquality);
        Tasks.StartAsync(Run());
    }

    public void Dispose() { }

    private IEnumerator Run()
    {
        try
        {
            RoundCamera.I.Behavior.ZoomOut();
            yield return Wait.Seconds(LookTime);
            if (RoundController.I.IsEnded) yield break;
            act();
            yield return Wait.Seconds(LookTime);
        }
        finally
        {
            IsActing = false;
        }
    }
}
