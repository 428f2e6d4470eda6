using Kelthorn.Battle;
using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>Registers the templates of all obstacles, obstacle layouts and routes. New ones must be added here.</summary>
public static class ObstacleTemplates
{
    /// <summary>Suffix for the template names of layouts that include bonuses.</summary>
    public const string BonusSuffix = "Bonus";

    private static readonly Dictionary<ObstacleType, Func<Transform?, SceneObject>> obstacles = new()
    {
        [ObstacleType.SimpleFly] = SimpleFly.Build,
        [ObstacleType.FatFly] = FatFly.Build,
        [ObstacleType.SwarmOfFlies] = SwarmOfFlies.Build,
        [ObstacleType.DestroyableBox] = Crate.Build,
        [ObstacleType.Fireball] = Fireball.Build,
        [ObstacleType.SolidBox] = SolidBox.Build,
        [ObstacleType.Pelican] = Pelican.Build,
    };

    private static readonly Dictionary<string, Action<Transform>> layouts = new()
    {
        ["Birds"] = static layout => layout.Object.Add<BirdsController>(),
        ["Open"] = static _ => { },
        ["Crate"] = static layout => Put(layout, ObstacleType.DestroyableBox, 0, 9.4f),
        ["TwoCrates"] = static layout =>
        {
            Put(layout, ObstacleType.DestroyableBox, -4, 5);
            Put(layout, ObstacleType.DestroyableBox, 4, 5);
        },
        ["SwampFly"] = static layout => Put(layout, ObstacleType.SimpleFly, 0, 8),
        ["SwampFat"] = static layout => Put(layout, ObstacleType.FatFly, 0, 0, new MoveData.LineRealTime(CreateLoop(layout, 0, 7.6f, 2.6f, 1.4f), 0.8f)),
        ["SwampSwarm"] = static layout => Put(layout, ObstacleType.SwarmOfFlies, 0, 8, new MoveData.PositionDiffusion(1.6f, 0.5f)),
        ["SwampFeast"] = static layout =>
        {
            Put(layout, ObstacleType.SwarmOfFlies, 0, 8.2f, new MoveData.PositionDiffusion(1.2f, 0.5f));
            Put(layout, ObstacleType.SimpleFly, -4.6f, 7.2f);
            Put(layout, ObstacleType.SimpleFly, 4.6f, 7.2f);
        },
        ["CastleCrates"] = static layout =>
        {
            // Each crate moves between a point that blocks the direct shot and one that doesn't. One of the two crates always blocks it.
            var left = Route.CreateClosed(layout, new(-4.8f, 6.4f, 1) { RestTime = 1 }, new(-1.1f, 7.7f, 1) { RestTime = 1, BlocksDirectShot = true });
            var right = Route.CreateClosed(layout, new(1.1f, 7.7f, 1) { RestTime = 1, BlocksDirectShot = true }, new(4.8f, 6.6f, 1) { RestTime = 1 });
            TrolleyView.AddCord(layout, left, left.Transition!.NextPivot, right, right.Transition!.NextPivot);
            PutOnTrolley(layout, ObstacleType.DestroyableBox, left);
            PutOnTrolley(layout, ObstacleType.DestroyableBox, right);
        },
        ["CastleLift"] = static layout => Put(
            layout, ObstacleType.DestroyableBox, 0, 5.2f, new MoveData.LineTurnBased(Route.CreateClosed(
                layout, new(0, 5.2f, 1) { RestTime = 1 }, new(0, 7.8f, 1) { RestTime = 2, BlocksDirectShot = true }, new(0, 10.2f, 1.6f) { RestTime = 1 }))),
        ["CastleWindow"] = static layout => WallObstacle.Build(layout).Transform.LocalPosition = new(0, 7.6f, 0),
        ["IceWall"] = static layout => layout.Object.Add<IceWall>(),
        ["IceDrone"] = static layout => PutDrone(layout, 0, 8),
        ["IceBoth"] = static layout =>
        {
            layout.Object.Add<IceWall>();
            PutDrone(layout, 0, 10.8f);
        },
        ["JungleBay"] = PutPelican,
        ["JungleVine"] = PutVine,
        ["JungleBoth"] = static layout =>
        {
            PutPelican(layout);
            PutVine(layout);
        },
        ["BossCastle"] = static layout => layout.Object.Add<CastleSiege>(),
        ["BossVulcan"] = static layout => layout.Object.Add<FirePoles>(),
        ["BossIce"] = static layout =>
        {
            layout.LocalPosition = new(0, 7.4f, 0);
            layout.Object.Add<ObstacleWheel>();
        },
        ["BossSwamp"] = static layout => layout.Object.Add<SwampSpheres>(),
        ["BossJungle"] = static layout => layout.Object.Add<HealthSpheres>(),
        ["Workbench"] = static layout =>
        {
            var cord = Route.CreateClosed(
                layout,
                new(-5.4f, 7.3f, 3) { RestTime = 1, Ease = Ease.Smooth },
                new(-2.2f, 7.7f, 4.5f) { Ease = Ease.Smooth },
                new(3, 7.2f, 4.5f) { RestTime = 1, Ease = Ease.Smooth },
                new(-2.2f, 7.7f, 3) { Ease = Ease.Smooth });
            var second = cord.Transition!.NextPivot;
            TrolleyView.AddCord(layout, cord, second, second.Transition!.NextPivot);
            Put(layout, ObstacleType.DestroyableBox, 0, 0, new MoveData.LineRealTime(cord), respawnPoint: cord.Transform, hasTrolley: true);

            var loop = CreateLoop(layout, 5.6f, 7.3f, 0.5f, 0.4f);
            Put(layout, ObstacleType.SimpleFly, 0, 0, new MoveData.LineRealTime(loop), respawnPoint: loop.Transform);
        },
        ["VulcanFireball"] = static layout => PutFireball(layout, CreateLoop(layout, 0, 7.4f, 3.6f, 1.8f)),
        ["VulcanPair"] = static layout =>
        {
            var startPivot = CreateLoop(layout, 0, 7.4f, 4.4f, 2);
            PutFireball(layout, startPivot);
            PutFireball(layout, startPivot.Transition!.NextPivot.Transition!.NextPivot);
        },
        ["VulcanRocks"] = static layout =>
        {
            Put(layout, ObstacleType.SolidBox, -3.6f, 6, new MoveData.PositionDiffusion(0.7f, 0.4f));
            Put(layout, ObstacleType.SolidBox, 3.8f, 6.6f, new MoveData.PositionDiffusion(0.7f, 0.4f));
            PutFireball(layout, CreateLoop(layout, 0, 8, 2.2f, 1.6f));
        },
    };

    private static readonly Dictionary<string, Action<Transform>> routes = new()
    {
        // Routes for bonus boxes, keyed by the side from which they enter.
        [$"Route_{(int)Side.Left}"] = static route => AddCrossingRoute(route, LevelController.I.BoundsXMin, LevelController.I.BoundsXMax),
        [$"Route_{(int)Side.Right}"] = static route => AddCrossingRoute(route, LevelController.I.BoundsXMax, LevelController.I.BoundsXMin),

        // Route for the heart that contains health taken from both archers. It runs above most obstacles, where high shots pass.
        ["HeartRoute_0"] = static route => AddMovingSpot(route, CreateLoop(route, 0, 10.6f, 1.6f, 0.4f)),
    };

    /// <summary>Names of all obstacle layouts. Append <see cref="BonusSuffix"/> to a name to get the same layout with bonuses.</summary>
    public static IReadOnlyCollection<string> Layouts => layouts.Keys;

    public static void Register()
    {
        foreach (var (type, build) in obstacles) Templates.Register(ObstaclesController.GetObjectTemplate(type), build);
        Templates.Register(DroneObstacle.Template, DroneObstacle.Build);
        Templates.Register(BonusBox.Template, BonusBox.Build);
        Templates.Register(HeartBonObject.Template, HeartBonObject.Build);

        foreach (var (name, fill) in routes) Register(ObstaclesController.GetRouteTemplate(name), fill);
        foreach (var (name, fill) in layouts)
        {
            Register(ObstaclesController.LayoutFolder + name, fill);
            Register(ObstaclesController.LayoutFolder + name + BonusSuffix, layout =>
            {
                fill(layout);
                layout.Object.Add<BonusesController>();
            });
        }
    }

    private static void Register(string template, Action<Transform> fill) => Templates.Register(template, parent =>
    {
        var made = new SceneObject(Path.GetFileName(template), parent);
        fill(made.Transform);
        return made;
    });

    /// <summary>Adds an obstacle to a layout, and returns the <see cref="SpotController"/> that holds and moves it.</summary>
    private static SpotController Put(
        Transform layout, ObstacleType type, float x, float y, MoveData? move = null, Transform? respawnPoint = null, bool hasTrolley = false) =>
        Put(layout, x, y, new() { ObstacleKind = type, Move = move ?? new MoveData.Static(), RespawnPoint = respawnPoint, HasTrolley = hasTrolley });

    private static SpotController Put(Transform layout, float x, float y, SpotController spot)
    {
        var place = new SceneObject("Spot", layout);
        place.Transform.LocalPosition = new(x, y, 0);
        return place.Add(spot);
    }

    private static void PutDrone(Transform layout, float x, float y) => Put(layout, x, y, new()
    {
        ObstacleKind = ObstacleType.CUSTOM,
        ObstacleTemplate = DroneObstacle.Template,
        Move = new MoveData.PositionDiffusion(1.2f, 1.2f),
    });

    /// <summary>
    /// Adds an obstacle hanging from a trolley, a wheel that runs along a cord. The obstacle moves along its route between turns.
    /// </summary>
    private static void PutOnTrolley(Transform layout, ObstacleType type, PivotController startPivot) =>
        Put(layout, type, 0, 0, new MoveData.LineTurnBased(startPivot), hasTrolley: true);

    /// <summary>Adds a pelican that dives to the water, climbs and flies back high above the archers. One lap takes 14 seconds.</summary>
    private static void PutPelican(Transform layout)
    {
        var startPivot = Route.CreateClosed(
            layout,
            new(-5.4f, 8.2f, 3.4f) { ControlPoint = new(3.6f, -2.4f), Ease = Ease.InSine },
            new(0, -1, 4.2f) { ControlPoint = new(1.8f, 8.6f), Ease = Ease.OutSine },
            new(5.4f, 8.6f, 6.4f) { ControlPoint = new(-5.4f, 3), FacesLeft = true });

        Put(layout, 0, 0, new()
        {
            ObstacleKind = ObstacleType.Pelican,
            Move = new MoveData.LineRealTime(startPivot),
            RespawnPoint = startPivot.Transform,
            AnnouncedPivot = startPivot,
        });
    }

    /// <summary>Adds a fat fly that swings back and forth on a vine.</summary>
    private static void PutVine(Transform layout)
    {
        const float vineHeight = 18, halfWidth = 4.6f, height = 8.4f, swingTime = 3;
        var startPivot = Route.CreateClosed(
            layout,
            new(-halfWidth, height, swingTime) { ControlPoint = new(halfWidth, -2), Ease = Ease.Smooth },
            new(halfWidth, height, swingTime) { ControlPoint = new(-halfWidth, -2), Ease = Ease.Smooth });
        var spot = Put(layout, ObstacleType.FatFly, 0, 0, new MoveData.LineRealTime(startPivot));

        var vine = new SceneObject("Vine", layout);
        vine.Transform.LocalPosition = new(0, vineHeight, 0);
        vine.Add(new VineView { Spot = spot, SortingOrder = -1 });
    }

    private static void PutFireball(Transform layout, PivotController startPivot) => Put(layout, 0, 0, new()
    {
        ObstacleKind = ObstacleType.Fireball,
        Move = new MoveData.LineRealTime(startPivot),
        RespawnPoint = startPivot.Transform,
        AnnouncedPivot = startPivot,
    });

    /// <summary>
    /// Adds a <see cref="SpotController"/> that moves an obstacle along the route. The component is added to the route's own object, so the
    /// route is destroyed together with the obstacle.
    /// </summary>
    private static void AddMovingSpot(Transform route, PivotController startPivot) =>
        route.Object.Add(new SpotController { Move = new MoveData.LineRealTime(startPivot) });

    /// <summary>Adds a gently undulating route across the whole play area. It starts and ends slightly outside.</summary>
    /// <param name="route">Object that will hold the route.</param>
    /// <param name="from">x coordinate of the edge of the play area where the route enters.</param>
    /// <param name="to">x coordinate of the edge of the play area where the route leaves.</param>
    private static void AddCrossingRoute(Transform route, float from, float to)
    {
        const int waves = 4;
        const float duration = 12, margin = 2, waveHeight = 0.8f;
        float start = from + MathF.CopySign(margin, from - to);
        float stepWidth = (to - from + MathF.CopySign(2 * margin, to - from)) / waves;
        AddMovingSpot(route, Route.CreateOpen(route, [.. Enumerable.Range(0, waves + 1).Select(
            i => new Route.Stop(start + i * stepWidth, 0, duration / waves) { ControlPoint = new(stepWidth / 2, i % 2 == 0 ? waveHeight : -waveHeight) })]));
    }

    /// <summary>Creates an oval route and returns its leftmost waypoint. One lap takes 12 seconds at normal speed.</summary>
    /// <param name="layout">Parent of the route.</param>
    /// <param name="x">x coordinate of the centre.</param>
    /// <param name="y">y coordinate of the centre.</param>
    /// <param name="halfWidth">Distance from the centre to the left and right ends, in world units.</param>
    /// <param name="halfHeight">Distance from the centre to the top and bottom, in world units.</param>
    private static PivotController CreateLoop(Transform layout, float x, float y, float halfWidth, float halfHeight)
    {
        const float quarterTime = 3;
        return Route.CreateClosed(
            layout,
            new(x - halfWidth, y, quarterTime) { ControlPoint = new(0, halfHeight) },
            new(x, y + halfHeight, quarterTime) { ControlPoint = new(halfWidth, 0) },
            new(x + halfWidth, y, quarterTime) { ControlPoint = new(0, -halfHeight) },
            new(x, y - halfHeight, quarterTime) { ControlPoint = new(-halfWidth, 0) });
    }
}
