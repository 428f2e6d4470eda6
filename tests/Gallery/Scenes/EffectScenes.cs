using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery pictures of status effects in a battle, from the moment an arrow lands to the following turns.</summary>
internal static class EffectScenes
{
    private const double Patience = 20;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Shot("effect-fire-walks", ArrowheadType.Fire, aside: 0.9f, then: 0),
        Shot("effect-fire", ArrowheadType.Fire, aside: 0.9f, then: 1.1),
        Shot("effect-ice-walks", ArrowheadType.Ice, aside: 0.9f, then: 0.3),
        Shot("effect-ice", ArrowheadType.Ice, aside: 0.9f, then: 1.3),
        Shot("effect-tesla-reach", ArrowheadType.Tesla, aside: 1.3f, then: 0, from: 4.6f),
        Shot("effect-tesla", ArrowheadType.Tesla, aside: 1.3f, then: 0),
        Shot("effect-acid", ArrowheadType.Acid, aside: 1.3f, then: 0.2),
        BattleScenes.Played("effect-acid-shield", static stage =>
        {
            var effect = new AcidPostEffect(new(2, KeepType.Givable, Single: false, EffectSourceType.Arrow_Acid, Damage: 3), 3);
            RoundController.I.GetCurrentTargetArcher().AddPostEffect(effect);
            stage.Run(1.6);
        }),
        Lasting("effect-poison", new SwampPostEffect(new(2, KeepType.Fixed, Single: false, EffectSourceType.Base_SwampPoison, Damage: 0))),
        Lasting("effect-healing", new HealPostEffect(new(2, KeepType.Takable, Single: false, EffectSourceType.Bonus_Heal, Damage: 10), 10)),
        Lasting("effect-wound", new DamagePostEffect(new(2, KeepType.Givable, Single: false, EffectSourceType.Bonus_Damage, Damage: 10), 10)),
    ];

    /// <summary>Creates a gallery entry in which the current archer shoots at the ground near the opponent.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="kind">Type of the arrow.</param>
    /// <param name="aside">
    /// How far in front of the opponent the arrow lands, in world units. Negative values are behind the opponent.
    /// </param>
    /// <param name="then">Further time until the picture, in seconds.</param>
    /// <param name="from">
    /// Distance between the arrow and the opponent at which to stop waiting, in world units. 0 waits until the arrow has landed.
    /// </param>
    /// <param name="flat">Whether to choose the flat trajectory rather than the high one.</param>
    /// <param name="before">Changes the current archer before the shot.</param>
    /// <param name="layout">Name of the obstacle layout, or null to let the game choose a level.</param>
    public static Entry Shot(
        string name,
        ArrowheadType kind,
        float aside,
        double then,
        float from = 0,
        bool flat = false,
        Action<Archer>? before = null,
        string? layout = null) =>
        BattleScenes.Played(name, layout, stage =>
        {
            before?.Invoke(RoundController.I.GetCurrentArcher());
            Shoot(stage, kind, aside, from, flat);
            stage.Run(then);
        }, kind);

    /// <summary>Creates a gallery entry that shows an archer with a status effect at the start of their turn.</summary>
    private static Entry Lasting(string name, PostEffect effect) => BattleScenes.Played(name, stage =>
    {
        var archer = RoundController.I.GetCurrentArcher();
        archer.Notifier.AddPostEffect(effect);
        archer.BeginPostEffectsTurn();
        stage.Run(1.3);
    });

    /// <summary>Makes the current archer shoot at the ground near the opponent, and waits for the arrow.</summary>
    /// <param name="stage">The stage, during a turn.</param>
    /// <param name="kind">Type of the arrow. The archer must have one.</param>
    /// <param name="aside">
    /// How far in front of the opponent the arrow lands, in world units. Negative values are behind the opponent.
    /// </param>
    /// <param name="from">
    /// Distance between the arrow and the opponent at which to stop waiting, in world units. 0 waits until the arrow has landed.
    /// </param>
    /// <param name="flat">Whether to choose the flat trajectory rather than the high one.</param>
    private static void Shoot(HeadlessStage stage, ArrowheadType kind, float aside, float from, bool flat)
    {
        var shooter = RoundController.I.GetCurrentArcher();
        var target = RoundController.I.GetCurrentTargetArcher();
        PlayTerms.ForceWind(0, 1);
        var place = target.Body.Position - new Vector2(aside * shooter.Body.Facing, 0);
        var hand = Aim(stage, kind, FindAim(shooter, place, flat));
        hand.EndAim(shoot: true);
        stage.Run(0.1);

        stage.RunUntil(
            () => MissileCounter.I.GetFirstArrow() is not { } arrow || Vector2.Distance(arrow.GetPosition2D(), target.Body.Position) < from,
            Patience);
    }

    /// <summary>
    /// Makes the current archer take an arrow and draw the bow fully. Returns the archer's controller, which can release the shot.
    /// </summary>
    public static ArcherInputController Aim(HeadlessStage stage, ArrowheadType kind, float aim)
    {
        var shooter = RoundController.I.GetCurrentArcher();
        shooter.Notifier.ChangeArrow(kind);
        stage.Run(0.1);
        stage.RunUntil(() => shooter.Body.IsReady, Patience);

        var hand = (ArcherInputController)RoundController.I.GetCurrentArcherController();
        hand.BeginAim();
        for (int i = 0; i < 100; i++)
        {
            hand.PullAim(aim, 1);
            stage.Frame();
        }
        return hand;
    }

    /// <summary>Returns the flattest or the steepest aim with which an arrow reaches a point on the ground. Ignores the wind.</summary>
    private static float FindAim(Archer shooter, Vector2 place, bool flat)
    {
        var bow = SettingsProvider.GetAimPoints().Points;
        for (float aim = flat ? 0.5f : 0.95f; ; aim += flat ? 0.0005f : -0.0005f)
        {
            var start = bow[(int)MathF.Round(aim * (bow.Count - 1))];
            float angle = (aim - 0.5f) * MathF.PI;
            float way = MathF.Abs(place.X - shooter.Body.Position.X);
            float time = 0;
            Vector2 at;
            do at = start + MathUtils.GetTrajectoryOffset(shooter.Bow.ForceStat, time += 0.01f, angle, PlayTerms.I.GetGravity(), 0);
            while (at.Y > 0);
            if (at.X >= way) return aim;
        }
    }
}
