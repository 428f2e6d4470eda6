using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>Registers the platform templates and provides the template names of platforms and backgrounds.</summary>
public static class LevelTemplates
{
    /// <summary>Height at which archers stand, in world units above the bottom of the default view.</summary>
    public const float StandHeight = 308 / Style.Unit;

    /// <summary>Height of the sub-platforms' origins, in world units above the bottom of the default view.</summary>
    public const float Foot = 1.5f;

    private const float HalfWidth = 133 / Style.Unit;
    private const float Thickness = 0.4f;
    private const float HalfColumn = 106 / Style.Unit;
    private const float FlagOffset = -66 / Style.Unit;

    /// <summary>Position of a side's second archer relative to the first, in world units.</summary>
    private const float BehindFirst = -1.1f;

    public static string PlatformOf(World world) => $"Prefabs/Platforms/{world}";

    public static string BackOf(World world, string variant) => $"Prefabs/Backs/{world}/Layers_{world}_{variant}";

    public static void Register()
    {
        foreach (var world in Enum.GetValues<World>()) Templates.Register(PlatformOf(world), parent => BuildPlatform(world, parent));
    }

    private static SceneObject BuildPlatform(World world, Transform? parent)
    {
        var platform = new SceneObject(world.ToString(), parent);
        platform.Add(new Platform { SubPlatforms = [AddPlace(platform, 0), AddPlace(platform, BehindFirst)] });
        platform.Add(new PlatformView(world.Paper()));
        AddGround(platform, "Deck", new(0, StandHeight - Thickness / 2), new(2 * HalfWidth, Thickness));
        AddGround(platform, "Column", new(0, (StandHeight - Thickness) / 2 - 1), new(2 * HalfColumn, StandHeight - Thickness + 2));
        return platform;
    }

    private static SubPlatform AddPlace(SceneObject platform, float x)
    {
        var place = new SceneObject("Place", platform.Transform);
        place.Transform.LocalPosition = new(x, Foot, 0);
        return place.Add(new SubPlatform { StandPoint = Point("Stand", 0), FlagPoint = Point("Flag", FlagOffset) });

        Transform Point(string name, float aside)
        {
            var point = new SceneObject(name, place.Transform).Transform;
            point.LocalPosition = new(aside, StandHeight - Foot, 0);
            return point;
        }
    }

    private static void AddGround(SceneObject platform, string name, Vector2 middle, Vector2 size)
    {
        var ground = new SceneObject(name, platform.Transform) { Layer = GameLayers.Geometry };
        ground.Transform.LocalPosition = new(middle, 0);
        ground.Add<StuffDamageReceiver>();
        ground.Add(new BoxCollider { Size = size });
    }
}
