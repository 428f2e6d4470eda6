using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Gallery.Scenes;

/// <summary>What arrows leave on an archer, in a duel: from where they come down to the turns after that.</summary>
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
            RoundController.I.GetCurrentTargetArcher().AddPostEffect(new AcidPostEffect(new(2, KeepType.Givable, Single: false, EffectSourceType.Arrow_Acid, Damage: 3), 3));
            stage.Run(1.6);
        }),
        Lasting("effect-poison", new SwampPostEffect(new(2, KeepType.Fixed, Single: false, EffectSourceType.Base_SwampPoison, Damage: 0))),
        Lasting("effect-healing", new HealPostEffect(new(2, KeepType.Takable, Single: false, EffectSourceType.Bonus_Heal, Damage: 10), 10)),
        Lasting("effect-wound", new DamagePostEffect(new(2, KeepType.Givable, Single: false, EffectSourceType.Bonus_Damage, Damage: 10), 10)),
    ];

    /// <summary>See <see cref="Shoot"/>.</summary>
    /// <param name="then">Seconds after that.</param>
    /// <param name="before">What has happened until then.</param>
    /// <param name="layout">What is between the archers; the game's own choice if there is none.</param>
    public static Entry Shot(
        string name, ArrowheadType kind, float aside, double then, float from = 0, bool flat = false, Action<Archer>? before = null, string? layout = null) => BattleScenes.Played(name, layout, stage =>
    {
        before?.Invoke(RoundController.I.GetCurrentArcher());
        Shoot(stage, kind, aside, from, flat);
        stage.Run(then);
    }, kind);

    /// <summary>The shooter has it already, and his next turn begins.</summary>
    private static Entry Lasting(string name, PostEffect effect) => BattleScenes.Played(name, stage =>
    {
        var archer = RoundController.I.GetCurrentArcher();
        archer.Notifier.AddPostEffect(effect);
        archer.BeginPostEffectsTurn();
        stage.Run(1.3);
    });

    /// <summary>Whose turn it is shoots, and his arrow comes down before his rival's feet.</summary>
    /// <param name="stage">In his turn.</param>
    /// <param name="kind">That he has.</param>
    /// <param name="aside">So far before them.</param>
    /// <param name="from">So near it is; 0 when it has ended.</param>
    /// <param name="flat">By the straight way, not by the high one.</param>
    private static void Shoot(HeadlessStage stage, ArrowheadType kind, float aside, float from, bool flat)
    {
        var round = RoundController.I;
        var (shooter, target) = (round.GetCurrentArcher(), round.GetCurrentTargetArcher());
        PlayTerms.ForceWind(0, 1);
        var hand = Aim(stage, kind, FindAim(shooter, target.Body.Position - new Vector2(aside * shooter.Body.Facing, 0), flat));
        hand.EndAim(shoot: true);
        stage.Run(0.1);
        stage.RunUntil(() => MissileCounter.I.GetFirstArrow() is not { } arrow || Vector2.Distance(arrow.GetPosition2D(), target.Body.Position) < from, Patience);
    }

    /// <summary>Whose turn it is takes an arrow of this kind and draws the string.</summary>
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

    /// <summary>The steepest or the flattest aim that reaches a place on the ground.</summary>
    private static float FindAim(Archer shooter, Vector2 place, bool flat)
    {
        var bow = SettingsProvider.GetAimPoints().Points;
        for (float aim = flat ? 0.5f : 0.95f; ; aim += flat ? 0.0005f : -0.0005f)
        {
            var start = bow[(int)MathF.Round(aim * (bow.Count - 1))];
            float angle = (aim - 0.5f) * MathF.PI, way = MathF.Abs(place.X - shooter.Body.Position.X), time = 0;
            Vector2 at;
            do at = start + MathUtils.GetTrajectoryOffset(shooter.Bow.ForceStat, time += 0.01f, angle, PlayTerms.I.GetGravity(), 0);
            while (at.Y > 0);
            if (at.X >= way) return aim;
        }
    }
}
