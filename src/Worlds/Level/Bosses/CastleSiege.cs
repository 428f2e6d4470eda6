using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>
/// Boss of the castle world: a tower that rolls back and forth in front of the archer on the right and shoots in their place. Its cannon
/// gains one charge per turn and fires when it has enough.
/// </summary>
public sealed class CastleSiege : Boss
{
    /// <summary>Initial distance between the tower and the right archer, in world units.</summary>
    private const float TowerDistance = 5;

    /// <summary>How long a window stays open, in seconds.</summary>
    private const float WindowOpenTime = 0.6f;

    private CastleTower tower = null!;

    /// <summary>The right archer, whose turns the tower plays.</summary>
    private static Archer Owner => RoundController.I.GetArcher(Side.Right, 0);

    public override void Activate()
    {
        tower = CastleTower.Create(Transform, Owner.Body.Position.X - TowerDistance, LevelTemplates.SubPlatformHeight);
        RoundController.I.FightBeh.ReplaceController(Owner, new BotSetup(BotBehaviorType.Dummy, Level: 1, ReplacesPlayer: false));
        Listen(() => TurnController.I.PostEffectEnded += OnPostEffectEnded, () => TurnController.I.PostEffectEnded -= OnPostEffectEnded);
    }

    public override void OnTurnPassed() { }

    private void OnPostEffectEnded(Location shooter)
    {
        if (shooter.Side == Side.Right && !RoundController.I.IsEnded) StartRoutine(PlayTurn());
    }

    /// <summary>Coroutine that plays the tower's turn. If the cannon is fully charged, the turn ends with a shot.</summary>
    private IEnumerator PlayTurn()
    {
        var random = tower.Cannon.Random;
        TurnController.I.StopTurnTimer();
        yield return tower.Move(random);

        if (tower.Cannon.IsAlive)
        {
            tower.ChooseWindow(random);
            yield return tower.OpenWindow();
            tower.Cannon.AddCharge();
            yield return Wait.Seconds(WindowOpenTime);
            yield return tower.CloseWindow();

            if (tower.Cannon.IsCharged)
            {
                yield return tower.Cannon.Shoot(Owner);
                yield break;
            }
        }

        Owner.EndTurn(skipped: false);
        TurnController.I.NextTurn();
    }
}
