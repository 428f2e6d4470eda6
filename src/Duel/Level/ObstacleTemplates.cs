using Kelthorn.Engine;

namespace Kelthorn.Level;

/// <summary>What can stand between the archers, and in which layouts. The only lists of both.</summary>
public static class ObstacleTemplates
{
    private static readonly Dictionary<ObstacleType, Func<Transform?, SceneObject>> obstacles = new()
    {
        [ObstacleType.DestroyableBox] = Crate.Build,
    };

    private static readonly Dictionary<string, Action<Transform>> layouts = new()
    {
        ["Open"] = static _ => { },
        ["Crate"] = static layout => Put(layout, ObstacleType.DestroyableBox, 0, 9.4f),
        ["TwoCrates"] = static layout =>
        {
            Put(layout, ObstacleType.DestroyableBox, -4, 5);
            Put(layout, ObstacleType.DestroyableBox, 4, 5);
        },
        ["Birds"] = static _ => { },
    };

    public static void Register()
    {
        foreach (var (type, build) in obstacles) Templates.Register(ObstaclesController.GetObjectTemplate(type), build);
        foreach (var (name, fill) in layouts)
        {
            Templates.Register(ObstaclesController.LayoutFolder + name, parent =>
            {
                var layout = new SceneObject(name, parent);
                fill(layout.Transform);
                return layout;
            });
        }
    }

    /// <summary>A spot that holds an obstacle.</summary>
    private static void Put(Transform layout, ObstacleType what, float x, float y, MoveData? move = null)
    {
        var spot = new SceneObject("Spot", layout);
        spot.Transform.LocalPosition = new(x, y, 0);
        spot.Add(new SpotController { ObstacleKind = what, Move = move ?? new MoveData.Static() });
    }
}
