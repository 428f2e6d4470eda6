using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;
using Morvek.Common;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Boxes that float by, and what comes out of them.</summary>
internal static class BonusScenes
{
    private const double Patience = 20;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Boxed("bonus-box", BonusEffectType.CreateHealthHeart, static _ => { }),
        Won("bonus-strikes", BonusEffectType.DealDamageToEnemy, 0.3),
        Won("bonus-heals", BonusEffectType.Heal, 0.5),
        Boxed("bonus-healing", BonusEffectType.Heal, static stage =>
        {
            var archer = RoundController.I.GetCurrentArcher();
            Hit(stage);
            stage.Run(1);
            BattleScenes.Press(stage, KeyCode.E);
            stage.Run(1);
            archer.UseAbility(archer.Abilities[0]!);
            stage.Run(0.5);
        }),
        After("bonus-heart-gathers", BonusEffectType.CreateHealthHeart, 1.4),
        After("bonus-heart", BonusEffectType.CreateHealthHeart, 3),
        Boxed("bonus-heart-won", BonusEffectType.CreateHealthHeart, static stage =>
        {
            Hit(stage);
            PostTurnStep.I.Run();
            stage.Run(4);
            Hit(stage);
            stage.Run(0.25);
        }),
        After("bonus-equality", BonusEffectType.Equality, 1.5),
    ];

    /// <summary>In the moment after the hit.</summary>
    private static Entry Won(string name, BonusEffectType bonus, double then) => Boxed(name, bonus, stage =>
    {
        Hit(stage);
        stage.Run(then);
    });

    /// <summary>When the turn is over.</summary>
    private static Entry After(string name, BonusEffectType bonus, double then) => Boxed(name, bonus, stage =>
    {
        Hit(stage);
        stage.Run(1);
        PostTurnStep.I.Run();
        stage.Run(then);
    });

    private static Entry Boxed(string name, BonusEffectType bonus, Action<HeadlessStage> play) => BattleScenes.Played(name, $"Open{ObstacleTemplates.WithBonuses}", stage =>
    {
        RoundController.I.GetArcher(Side.Right, 0).DealDamage(20, default, BodyPart.None, -1);
        BattleScenes.Press(stage, KeyCode.E);
        BonusesController.I.SpawnBonus(bonus, 0, 8);
        stage.Run(5.3);
        play(stage);
    });

    /// <summary>Whose turn it is hits what there is to win.</summary>
    private static void Hit(HeadlessStage stage)
    {
        var (archer, prize) = (RoundController.I.GetCurrentArcher(), Stage.Current.Find<BonusPickup>()!);
        var hand = archer.Body.Position + new Vector2(0.72f * archer.Body.Facing, 1.39f);
        ArrowScenes.Shoot(archer, ArrowheadType.Empty, 0.66f, 1, prize.Transform.Position.XY() - hand - new Vector2(2.2f * archer.Body.Facing, 1.2f));
        stage.RunUntil(() => !prize.IsAlive(), Patience);
    }
}
