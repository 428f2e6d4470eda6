using System.Numerics;
using Kelthorn.App;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Content;
using Kelthorn.Engine;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of status effects in a battle, from the moment an arrow lands to the following turns.</summary>
internal static class EffectScenes
{
    private const double Timeout = 20;

    public static readonly IReadOnlyList<Entry> Entries =
    [
        ShowShot("effect-fire-walks", ArrowheadType.Fire, distanceInFront: 0.9f, seconds: 0),
        ShowShot("effect-fire", ArrowheadType.Fire, distanceInFront: 0.9f, seconds: 1.1),
        ShowShot("effect-ice-walks", ArrowheadType.Ice, distanceInFront: 0.9f, seconds: 0.3),
        ShowShot("effect-ice", ArrowheadType.Ice, distanceInFront: 0.9f, seconds: 1.3),
        ShowShot("effect-tesla-reach", ArrowheadType.Tesla, distanceInFront: 1.3f, seconds: 0, stopDistance: 4.6f),
        ShowShot("effect-tesla", ArrowheadType.Tesla, distanceInFront: 1.3f, seconds: 0),
        ShowShot("effect-acid", ArrowheadType.Acid, distanceInFront: 1.3f, seconds: 0.2),
        BattleScenes.CreateEntry("effect-acid-shield", static stage =>
        {
            var effect = new AcidPostEffect(new(2, KeepType.Givable, Single: false, EffectSourceType.Arrow_Acid, Damage: 3), 3);
            RoundController.I.GetCurrentTargetArcher().AddPostEffect(effect);
            stage.Run(1.6);
        }),
        ShowAtTurnStart("effect-poison", new SwampPostEffect(new(2, KeepType.Fixed, Single: false, EffectSourceType.Base_SwampPoison, Damage: 0))),
        ShowAtTurnStart("effect-healing", new HealPostEffect(new(2, KeepType.Takable, Single: false, EffectSourceType.Bonus_Heal, Damage: 10), 10)),
        ShowAtTurnStart("effect-wound", new DamagePostEffect(new(2, KeepType.Givable, Single: false, EffectSourceType.Bonus_Damage, Damage: 10), 10)),
    ];

    /// <summary>Creates a gallery entry in which the current archer shoots at the ground near the opponent.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="kind">Type of the arrow.</param>
    /// <param name="distanceInFront">
    /// How far in front of the opponent the arrow lands, in world units. Negative values are behind the opponent.
    /// </param>
    /// <param name="seconds">
    /// How long to wait before the screenshot, in seconds, once the arrow has landed or reached <paramref name="stopDistance"/>.
    /// </param>
    /// <param name="stopDistance">
    /// Distance from the opponent at which to stop waiting for the arrow, in world units. Pass 0 to wait until the arrow has landed.
    /// </param>
    /// <param name="isFlat">Whether to shoot on a flat trajectory rather than a high one.</param>
    /// <param name="prepare">Called with the current archer before the shot, for example to add a status effect.</param>
    /// <param name="layout">Name of the obstacle layout, or null to let the game choose a level.</param>
    public static Entry ShowShot(
        string name,
        ArrowheadType kind,
        float distanceInFront,
        double seconds,
        float stopDistance = 0,
        bool isFlat = false,
        Action<Archer>? prepare = null,
        string? layout = null) =>
        BattleScenes.CreateEntry(name, layout, stage =>
        {
            prepare?.Invoke(RoundController.I.GetCurrentArcher());
            Shoot(stage, kind, distanceInFront, stopDistance, isFlat);
            stage.Run(seconds);
        }, kind);

    /// <summary>Creates a gallery entry that shows an archer with a status effect at the start of their turn.</summary>
    private static Entry ShowAtTurnStart(string name, PostEffect effect) => BattleScenes.CreateEntry(name, stage =>
    {
        var archer = RoundController.I.GetCurrentArcher();
        archer.Notifier.AddPostEffect(effect);
        archer.BeginPostEffectsTurn();
        stage.Run(1.3);
    });

    /// <summary>
    /// Makes the current archer shoot at the ground near the opponent, and waits until the arrow has landed or reached
    /// <paramref name="stopDistance"/>.
    /// </summary>
    /// <param name="stage">The stage, during a turn.</param>
    /// <param name="kind">Type of the arrow. The archer must have one.</param>
    /// <param name="distanceInFront">
    /// How far in front of the opponent the arrow lands, in world units. Negative values are behind the opponent.
    /// </param>
    /// <param name="stopDistance">
    /// Distance from the opponent at which to stop waiting for the arrow, in world units. Pass 0 to wait until the arrow has landed.
    /// </param>
    /// <param name="isFlat">Whether to shoot on a flat trajectory rather than a high one.</param>
    private static void Shoot(HeadlessStage stage, ArrowheadType kind, float distanceInFront, float stopDistance, bool isFlat)
    {
        var shooter = RoundController.I.GetCurrentArcher();
        var target = RoundController.I.GetCurrentTargetArcher();
        PlayTerms.ForceWind(0, 1);
        var landingPoint = target.Body.Position - new Vector2(distanceInFront * shooter.Body.Facing, 0);
        var controller = Aim(stage, kind, FindAim(shooter, landingPoint, isFlat));
        controller.EndAim(shoot: true);
        stage.Run(0.1);

        stage.RunUntil(
            () => MissileCounter.I.GetFirstArrow() is not { } arrow || Vector2.Distance(arrow.GetPosition2D(), target.Body.Position) < stopDistance,
            Timeout);
    }

    /// <summary>
    /// Makes the current archer take an arrow and fully draw the bow. Returns the archer's controller, which can release the shot.
    /// </summary>
    public static ArcherInputController Aim(HeadlessStage stage, ArrowheadType kind, float aim)
    {
        var shooter = RoundController.I.GetCurrentArcher();
        shooter.Notifier.ChangeArrow(kind);
        stage.Run(0.1);
        stage.RunUntil(() => shooter.Body.IsReady, Timeout);

        var controller = (ArcherInputController)RoundController.I.GetCurrentArcherController();
        controller.BeginAim();
        for (int i = 0; i < 100; i++)
        {
            controller.PullAim(aim, 1);
            stage.Frame();
        }
        return controller;
    }

    /// <summary>Returns the flattest or steepest aim direction that reaches a point on the ground, ignoring the wind.</summary>
    private static float FindAim(Archer shooter, Vector2 target, bool isFlat)
    {
        var arrowStarts = SettingsProvider.GetAimPoints().Points;
        for (float aim = isFlat ? 0.5f : 0.95f; ; aim += isFlat ? 0.0005f : -0.0005f)
        {
            var start = arrowStarts[(int)MathF.Round(aim * (arrowStarts.Count - 1))];
            float angle = (aim - 0.5f) * MathF.PI;
            float distance = MathF.Abs(target.X - shooter.Body.Position.X);
            float time = 0;
            Vector2 position;
            do position = start + MathUtils.GetTrajectoryOffset(shooter.Bow.ForceStat, time += 0.01f, angle, PlayTerms.I.GetGravity(), 0);
            while (position.Y > 0);
            if (position.X >= distance) return aim;
        }
    }
}
