using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;

namespace Kelthorn.Gallery.Scenes;

/// <summary>What becomes of obstacles that are hit.</summary>
internal static class ObstacleScenes
{
    /// <summary>From the archer to where his arrow is launched.</summary>
    private static readonly Vector2 hand = new(0.72f, 1.39f);

    public static readonly IReadOnlyList<Entry> Entries =
    [
        Hit("fireball-bursts", "VulcanFireball", 2, DamageKind.ArrowRegular, 0.35f),
        Hit("pelican-flies", "JungleBay", 9, null, 0),
        Hit("pelican-falls", "JungleBay", 9, DamageKind.ArrowRegular, 0.4f),
        Hit("pelican-burns", "JungleBay", 9, DamageKind.Fire, 0.5f),
        Boss("boss-castle", "BossCastle", 0, 0),
        Boss("boss-castle-shoots", "BossCastle", 3, 3.2f),
        Boss("boss-ice-opens", "BossIce", 2, 3),
        Boss("boss-swamp", "BossSwamp", 2, 0.7f),
        Shot("fly-skewered", "SwampFly", 0.3),
        Shot("fly-bursts", "SwampFly", 0.25, ArrowheadType.Bomb),
        Shot("fly-lands", "SwampFly", 1.5),
        Shot("fat-fly-hit", "SwampFat", 0.6),
        Shot("fat-fly-burns", "SwampFat", 0.7, ArrowheadType.Fire),
        Shot("fat-fly-falls", "SwampFat", 0.45, ArrowheadType.Empty, ArrowheadType.Empty),
        Shot("swarm-jolts", "SwampSwarm", 0.35),
        Shot("swarm-jolts-fire", "SwampSwarm", 0.38, ArrowheadType.Fire),
        Falling("bird-flies", null),
        Falling("bird-falls", DamageKind.ArrowRegular, 0.35f),
        Falling("bird-burns", DamageKind.Fire, 0.6f),
        Falling("bird-lands", DamageKind.ArrowRegular, 3),
        Shot("drone-hit", "IceDrone", 0.3),
        Shot("drone-breaks", "IceDrone", 0.3, ArrowheadType.Empty, ArrowheadType.Tesla, ArrowheadType.Empty),
        Rising("ice-wall-rises", 0.3),
        Rising("ice-wall-stands", 1.2),
        Hit("crates-move", "CastleCrates", 0, DamageKind.ArrowRegular, 1.5f),
    ];

    /// <param name="name">Of the entry.</param>
    /// <param name="layout">With the boss.</param>
    /// <param name="turns">That pass before.</param>
    /// <param name="after">Seconds of the next turn.</param>
    private static Entry Boss(string name, string layout, int turns, float after) => BattleScenes.Played(name, layout, stage =>
    {
        for (int i = 0; i < turns; i++)
        {
            var shooter = TurnController.I.CurrentLocation;
            if (shooter.Side == Side.Left || layout != "BossCastle") TurnController.I.NextTurn();
            stage.RunUntil(() => TurnController.I.CurrentLocation != shooter, 12);
            stage.Run(i == turns - 1 ? after : 3);
        }
        BattleScenes.Press(stage, KeyCode.E);
    });

    /// <param name="name">Of the entry.</param>
    /// <param name="layout">With the obstacle.</param>
    /// <param name="before">Seconds until it is hit.</param>
    /// <param name="kind">What hits it, if anything does.</param>
    /// <param name="after">Seconds from then on.</param>
    private static Entry Hit(string name, string layout, float before, DamageKind? kind, float after) => BattleScenes.Played(name, layout, stage =>
    {
        BattleScenes.Press(stage, KeyCode.E);
        stage.Run(before);
        ObstaclesController.I.Begin();
        if (kind is { } source)
            ObstaclesController.I.Spots[0].Transporter.Obstacle?.DamageReceiver.TakeDamage(new(5), new(0, 0, 1, 0.2f, 8, source), null, null);
        stage.Run(after);
    });

    /// <param name="name">Of the entry.</param>
    /// <param name="layout">With the obstacle, the first one there.</param>
    /// <param name="after">Seconds from the last shot on.</param>
    /// <param name="kinds">Of the arrows, a second apart; one plain one if there are none.</param>
    private static Entry Shot(string name, string layout, double after, params ArrowheadType[] kinds) => BattleScenes.Played(name, layout, stage =>
    {
        BattleScenes.Press(stage, KeyCode.E);
        stage.Run(1);
        PlayTerms.ForceWind(0, 1);
        foreach (var kind in kinds.DefaultIfEmpty(ArrowheadType.Empty))
        {
            if (MissileCounter.I.Count > 0 || ActorsCounter.I.Count > 0) stage.Run(1);
            var (archer, target) = (RoundController.I.GetArcher(Side.Left, 0), ObstaclesController.I.GetObstacle(1)!.Transform.Position);
            ArrowScenes.Shoot(archer, kind, 0.52f, 0.9f, new Vector2(target.X - 3, target.Y) - archer.Body.Position - hand);
        }
        stage.Run(after);
    });

    /// <summary>Turns pass until the wall of ice comes, and so many seconds more.</summary>
    private static Entry Rising(string name, double after) => BattleScenes.Played(name, "IceWall", stage =>
    {
        BattleScenes.Press(stage, KeyCode.E);
        stage.Run(1);
        var wall = ObstaclesController.I.InstalledObjects[0].Get<IceWall>()!;
        while (!wall.AllowsDirectShot) wall.OnTurnPassed();
        stage.Run(1);
        while (wall.AllowsDirectShot) wall.OnTurnPassed();
        stage.Run(after);
    });

    /// <summary>A bird of each kind, and a hit for both, so many seconds ago.</summary>
    private static Entry Falling(string name, DamageKind? kind, double after = 0) => BattleScenes.Played(name, "Birds", stage =>
    {
        BattleScenes.Press(stage, KeyCode.E);
        stage.Run(1);
        Bird[] birds = [BirdsController.I.Launch(Side.Left, 60, new(2.2f, 8.5f)), BirdsController.I.Launch(Side.Right, 50, new(-7.4f, 9.01f))];
        stage.Run(1);
        if (kind is { } source)
            foreach (var bird in birds) bird.DamageReceiver.TakeDamage(new(5), new(0, 0, 1, 0.2f, 4, source), null, null);
        stage.Run(after);
    });
}
