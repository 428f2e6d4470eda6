using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Multiplayer;
using Morvek.Common.Async;

namespace Kelthorn.Level;

/// <summary>Step that applies a bonus to both archers after the turn in which it was won. Does nothing if the round has ended.</summary>
/// <param name="isEquality">
/// True if the bonus gives both archers equal health, false if it takes health from both and puts it into a heart.
/// </param>
/// <param name="apply">Applies the bonus. Called while both archers are in view.</param>
internal sealed class BonusStep(bool isEquality, Action apply) : IPostTurnStep
{
    /// <summary>How long both archers stay in view before and after the bonus is applied, in seconds.</summary>
    private const float ViewTime = 1;

    /// <summary>
    /// How much earlier the opponent's client applies an equality bonus, in seconds. Otherwise, it could receive the archers' new health before
    /// that, and wouldn't know who gives health to whom.
    /// </summary>
    private const float HeadStart = 0.3f;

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
            yield return Wait.Seconds(isEquality && !RoundController.I.IsMaster ? ViewTime - HeadStart : ViewTime);
            if (RoundController.I.IsEnded) yield break;
            apply();
            yield return Wait.Seconds(ViewTime);
        }
        finally
        {
            IsActing = false;
        }
    }
}
