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
        Shot("effect-tesla", ArrowheadType.Tesla, aside: 1.3f, then: 0),
        Shot("effect-acid", ArrowheadType.Acid, aside: 1.3f, then: 0.2),
    ];

    private static Entry Shot(string name, ArrowheadType kind, float aside, double then) => BattleScenes.Played(name, stage =>
    {
        Shoot(stage, kind, aside);
        stage.Run(then);
    }, kind);

    /// <summary>Whose turn it is shoots high, and his arrow comes down before his rival's feet.</summary>
    /// <param name="stage">In his turn.</param>
    /// <param name="kind">That he has.</param>
    /// <param name="aside">So far before them.</param>
    private static void Shoot(HeadlessStage stage, ArrowheadType kind, float aside)
    {
        var round = RoundController.I;
        var (shooter, target) = (round.GetCurrentArcher(), round.GetCurrentTargetArcher());
        PlayTerms.ForceWind(0, 1);
        shooter.Notifier.ChangeArrow(kind);
        stage.Run(0.1);
        stage.RunUntil(() => shooter.Body.IsReady, Patience);
        var hand = (ArcherInputController)round.GetCurrentArcherController();
        float aim = FindAim(shooter, target.Body.Position - new Vector2(aside * shooter.Body.Facing, 0));
        hand.BeginAim();
        for (int i = 0; i < 100; i++)
        {
            hand.PullAim(aim, 1);
            stage.Frame();
        }
        hand.EndAim(shoot: true);
        stage.Run(0.1);
        stage.RunUntil(static () => MissileCounter.I.Count == 0, Patience);
    }

    /// <summary>The steepest aim that reaches a place on the ground.</summary>
    private static float FindAim(Archer shooter, Vector2 place)
    {
        var bow = SettingsProvider.GetAimPoints().Points;
        for (float aim = 0.9f; ; aim -= 0.0005f)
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
