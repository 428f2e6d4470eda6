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
/// <param name="apply">
/// Applies the bonus while both archers are in view. Receives the health that the left and the right archer had when the step began, because
/// on the opponent's client, their new health may already have arrived.
/// </param>
internal sealed class BonusStep(bool isEquality, Action<float, float> apply) : IPostTurnStep
{
    /// <summary>How long both archers stay in view before and after the bonus is applied, in seconds.</summary>
    private const float ViewTime = 1;

    public bool IsOneShot => true;

    public bool IsActing { get; private set; }

    public void Begin()
    {
        if (RoundController.I.IsEnded) return;
        IsActing = true;
        OpponentTurnBudget.Current?.ExpectSharing(isEquality);
        Tasks.StartAsync(Run(GetHealth(Side.Left), GetHealth(Side.Right)));

        static float GetHealth(Side side) => RoundController.I.GetArcher(side, 0).Health.Current;
    }

    public void Dispose() { }

    private IEnumerator Run(float leftHealth, float rightHealth)
    {
        try
        {
            RoundCamera.I.Behavior.ZoomOut();
            yield return Wait.Seconds(ViewTime);
            if (RoundController.I.IsEnded) yield break;
            apply(leftHealth, rightHealth);
            yield return Wait.Seconds(ViewTime);
        }
        finally
        {
            IsActing = false;
        }
    }
}
