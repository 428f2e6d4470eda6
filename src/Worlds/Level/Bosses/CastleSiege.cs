using System.Collections;
using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>The right archer only stands there: a tower rolls to and fro before him. In each of his turns it takes a charge, and with enough of them it shoots for him.</summary>
public sealed class CastleSiege : Boss
{
    private const float Before = 5, TurnTime = 0.6f;

    private CastleTower tower = null!;

    private static Archer Owner => RoundController.I.GetArcher(Side.Right, 0);

    public override void Activate()
    {
        tower = CastleTower.Create(Transform, Owner.Body.Position.X - Before, LevelTemplates.Foot);
        RoundController.I.FightBeh.ReplaceController(Owner, new BotSetup(BotBehaviorType.Dummy, Level: 1, ReplacesPlayer: false));
        Listen(() => TurnController.I.PostEffectEnded += OnReady, () => TurnController.I.PostEffectEnded -= OnReady);
    }

    public override void OnTurnPassed() { }

    private void OnReady(Location shooter)
    {
        if (shooter.Side == Side.Right && !RoundController.I.IsEnded) StartRoutine(Act());
    }

    private IEnumerator Act()
    {
        var random = tower.Cannon.Random;
        TurnController.I.StopTurnTimer();
        yield return tower.Move(random);
        if (tower.Cannon.IsAlive)
        {
            tower.ChooseWindow(random);
            yield return tower.OpenWindow();
            tower.Cannon.AddCharge();
            yield return Wait.Seconds(TurnTime);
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
