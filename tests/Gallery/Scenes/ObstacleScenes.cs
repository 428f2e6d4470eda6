using System.Numerics;
using Kelthorn.Arrows;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Level;

namespace Kelthorn.Gallery.Scenes;

/// <summary>Gallery screenshots of obstacles, bosses and birds in a battle, most of them after a hit.</summary>
internal static class ObstacleScenes
{
    /// <summary>Offset from the left archer's feet to the launch position of arrows, in world units.</summary>
    private static readonly Vector2 arrowStart = new(0.72f, 1.39f);

    public static readonly IReadOnlyList<Entry> Entries =
    [
        ShowHit("fireball-bursts", "VulcanFireball", 2, DamageKind.ArrowRegular, 0.35f),
        ShowHit("pelican-flies", "JungleBay", 9, null, 0),
        ShowHit("pelican-dives", "JungleBay", 13.05f, null, 0),
        ShowHit("pelican-surfaces", "JungleBay", 14.6f, null, 0),
        ShowHit("pelican-falls", "JungleBay", 9, DamageKind.ArrowRegular, 0.4f),
        ShowHit("pelican-burns", "JungleBay", 9, DamageKind.Fire, 0.5f),
        ShowHit("pelican-sinks", "JungleBay", 9, DamageKind.ArrowRegular, 1.3f),
        ShowBoss("boss-castle", "BossCastle", 0, 0),
        ShowBoss("boss-castle-shoots", "BossCastle", 3, 3.2f),
        ShowBoss("boss-ice-opens", "BossIce", 2, 3),
        ShowBoss("boss-swamp", "BossSwamp", 2, 0.7f),
        ShowShot("fly-skewered", "SwampFly", 0.3),
        ShowShot("fly-bursts", "SwampFly", 0.25, ArrowheadType.Bomb),
        ShowShot("fly-lands", "SwampFly", 1.5),
        ShowShot("fat-fly-hit", "SwampFat", 0.6),
        ShowShot("fat-fly-burns", "SwampFat", 0.7, ArrowheadType.Fire),
        ShowShot("fat-fly-falls", "SwampFat", 0.45, ArrowheadType.Empty, ArrowheadType.Empty),
        ShowShot("swarm-jolts", "SwampSwarm", 0.35),
        ShowShot("swarm-jolts-fire", "SwampSwarm", 0.38, ArrowheadType.Fire),
        ShowBirds("bird-flies", null),
        ShowBirds("bird-falls", DamageKind.ArrowRegular, 0.35f),
        ShowBirds("bird-burns", DamageKind.Fire, 0.6f),
        ShowBirds("bird-lands", DamageKind.ArrowRegular, 3),
        ShowBirds("bird-smokes", DamageKind.Laser, 4),
        ShowBirds("bird-sparks", DamageKind.Tesla, 3),
        ShowShot("drone-hit", "IceDrone", 0.3),
        ShowShot("drone-breaks", "IceDrone", 0.3, ArrowheadType.Empty, ArrowheadType.Tesla, ArrowheadType.Empty),
        ShowIceWall("ice-wall-rises", 0.3),
        ShowIceWall("ice-wall-stands", 1.2),
        ShowHit("crates-move", "CastleCrates", 0, DamageKind.ArrowRegular, 1.5f),
    ];

    /// <summary>Creates a gallery entry that shows a boss after a number of turns.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="layout">Name of the obstacle layout with the boss.</param>
    /// <param name="turns">Number of turns to play before the screenshot.</param>
    /// <param name="after">Time between the end of the final turn and the screenshot, in seconds.</param>
    private static Entry ShowBoss(string name, string layout, int turns, float after) => BattleScenes.CreateEntry(name, layout, stage =>
    {
        for (int i = 0; i < turns; i++)
        {
            var shooter = TurnController.I.CurrentLocation;
            if (shooter.Side == Side.Left || layout != "BossCastle") TurnController.I.NextTurn();
            stage.RunUntil(() => TurnController.I.CurrentLocation != shooter, 12);
            stage.Run(i == turns - 1 ? after : 3);
        }
        BattleScenes.PressKeys(stage, KeyCode.E);
    });

    /// <summary>Creates a gallery entry that shows the first obstacle of a layout, with or without a hit.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="layout">Name of the obstacle layout.</param>
    /// <param name="before">How long to wait before the hit, in seconds.</param>
    /// <param name="kind">Damage type of the hit, or null for no hit.</param>
    /// <param name="after">Time between the hit and the screenshot, in seconds.</param>
    private static Entry ShowHit(string name, string layout, float before, DamageKind? kind, float after) => BattleScenes.CreateEntry(name, layout, stage =>
    {
        BattleScenes.PressKeys(stage, KeyCode.E);
        stage.Run(before);
        ObstaclesController.I.Begin();
        if (kind is { } source)
            ObstaclesController.I.Spots[0].Transporter.Obstacle?.DamageReceiver.TakeDamage(new(5), new(0, 0, 1, 0.2f, 8, source), null, null);
        stage.Run(after);
    });

    /// <summary>Creates a gallery entry in which the left archer shoots at the first obstacle of a layout.</summary>
    /// <param name="name">Name of the entry.</param>
    /// <param name="layout">Name of the obstacle layout.</param>
    /// <param name="after">Time between the final shot and the screenshot, in seconds.</param>
    /// <param name="kinds">Arrow types to shoot, about a second apart. Leave this empty for a single plain arrow.</param>
    private static Entry ShowShot(string name, string layout, double after, params ArrowheadType[] kinds) => BattleScenes.CreateEntry(name, layout, stage =>
    {
        BattleScenes.PressKeys(stage, KeyCode.E);
        stage.Run(1);
        PlayTerms.ForceWind(0, 1);
        foreach (var kind in kinds.DefaultIfEmpty(ArrowheadType.Empty))
        {
            if (MissileCounter.I.Count > 0 || ActorsCounter.I.Count > 0) stage.Run(1);
            var archer = RoundController.I.GetArcher(Side.Left, 0);
            var target = ObstaclesController.I.GetObstacle(1)!.Transform.Position;
            ArrowScenes.Shoot(archer, kind, 0.52f, 0.9f, new Vector2(target.X - 3, target.Y) - archer.Body.Position - arrowStart);
        }
        stage.Run(after);
    });

    /// <summary>Creates a gallery entry that shows the ice wall a number of seconds after it begins to rise.</summary>
    private static Entry ShowIceWall(string name, double after) => BattleScenes.CreateEntry(name, "IceWall", stage =>
    {
        BattleScenes.PressKeys(stage, KeyCode.E);
        stage.Run(1);
        var wall = ObstaclesController.I.InstalledObjects[0].Get<IceWall>()!;
        while (!wall.AllowsDirectShot) wall.OnTurnPassed();
        stage.Run(1);
        while (wall.AllowsDirectShot) wall.OnTurnPassed();
        stage.Run(after);
    });

    /// <summary>
    /// Creates a gallery entry that shows a bird of each type, a number of seconds after both are hit. Pass null as the damage type to show
    /// them unharmed.
    /// </summary>
    private static Entry ShowBirds(string name, DamageKind? kind, double after = 0) => BattleScenes.CreateEntry(name, "Birds", stage =>
    {
        BattleScenes.PressKeys(stage, KeyCode.E);
        stage.Run(1);
        Bird[] birds = [BirdsController.I.Launch(Side.Left, 60, new(2.2f, 8.5f)), BirdsController.I.Launch(Side.Right, 50, new(-7.4f, 9.01f))];
        stage.Run(1);
        if (kind is { } source)
            foreach (var bird in birds) bird.DamageReceiver.TakeDamage(new(5), new(0, 0, 1, 0.2f, 4, source), null, null);
        stage.Run(after);
    });
}
