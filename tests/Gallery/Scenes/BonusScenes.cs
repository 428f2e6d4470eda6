using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of the bonuses that float between the archers, and of their effects.</summary>
internal static class BonusScenes
{
    private const double Timeout = 20;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        CreateEntry("bonus-box", BonusEffectType.CreateHealthHeart, static _ => { }),
        ShowAfterHit("bonus-strikes", BonusEffectType.DealDamageToEnemy, 0.3),
        ShowAfterHit("bonus-heals", BonusEffectType.Heal, 0.5),
        CreateEntry("bonus-healing", BonusEffectType.Heal, static stage =>
        {
            var archer = RoundController.I.GetCurrentArcher();
            Hit(stage);
            stage.Run(1);
            BattleScenes.PressKeys(stage, KeyCode.E);
            stage.Run(1);
            archer.UseAbility(archer.Abilities[0]!);
            stage.Run(0.5);
        }),
        ShowAfterTurn("bonus-heart-gathers", BonusEffectType.CreateHealthHeart, 1.4),
        ShowAfterTurn("bonus-heart", BonusEffectType.CreateHealthHeart, 3),
        CreateEntry("bonus-heart-won", BonusEffectType.CreateHealthHeart, static stage =>
        {
            Hit(stage);
            PostTurnStep.I.Run();
            stage.Run(4);
            Hit(stage);
            stage.Run(0.25);
        }),
        ShowAfterTurn("bonus-equality", BonusEffectType.Equality, 1.5),
    ];

    /// <summary>Creates a gallery entry that shows a bonus effect, a number of seconds after an archer hits the bonus.</summary>
    private static Entry ShowAfterHit(string name, BonusEffectType bonus, double seconds) => CreateEntry(name, bonus, stage =>
    {
        Hit(stage);
        stage.Run(seconds);
    });

    /// <summary>
    /// Creates a gallery entry that shows a bonus effect, a number of seconds after the turn in which an archer hits the bonus.
    /// </summary>
    private static Entry ShowAfterTurn(string name, BonusEffectType bonus, double seconds) => CreateEntry(name, bonus, stage =>
    {
        Hit(stage);
        stage.Run(1);
        PostTurnStep.I.Run();
        stage.Run(seconds);
    });

    /// <summary>
    /// Creates a gallery entry that starts a battle, waits for a bonus between the archers, and then performs some actions.
    /// </summary>
    private static Entry CreateEntry(string name, BonusEffectType bonus, Action<HeadlessStage> play) =>
        BattleScenes.CreateEntry(name, $"Open{ObstacleTemplates.BonusSuffix}", stage =>
        {
            RoundController.I.GetArcher(Side.Right, 0).DealDamage(20, default, BodyPart.None, -1);
            BattleScenes.PressKeys(stage, KeyCode.E);
            BonusesController.I.SpawnBonus(bonus, 0, 8);
            stage.Run(5.3);
            play(stage);
        });

    /// <summary>Makes the current archer shoot the bonus, and waits until the arrow hits it.</summary>
    private static void Hit(HeadlessStage stage)
    {
        var archer = RoundController.I.GetCurrentArcher();
        var pickup = Stage.Current.Find<BonusPickup>()!;
        var arrowStart = archer.Body.Position + new Vector2(0.72f * archer.Body.Facing, 1.39f);
        ArrowScenes.Shoot(archer, ArrowheadType.Empty, 0.66f, 1, pickup.Transform.Position.XY() - arrowStart - new Vector2(2.2f * archer.Body.Facing, 1.2f));
        stage.RunUntil(() => !pickup.IsAlive(), Timeout);
    }
}
