using System.Numerics;
using Kelthorn.App;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Level;

/// <summary>Registers the platform templates and provides the template names of platforms and backgrounds.</summary>
public static class LevelTemplates
{
    /// <summary>Height of the archers' feet, in world units above the bottom of the default view.</summary>
    public const float StandHeight = 308 / Style.WorldUnit;

    /// <summary>Height of the <see cref="SubPlatform"/> objects, in world units above the bottom of the default view.</summary>
    public const float SubPlatformHeight = 1.5f;

    private const float DeckHalfWidth = 133 / Style.WorldUnit;
    private const float DeckThickness = 0.4f;
    private const float ColumnHalfWidth = 106 / Style.WorldUnit;
    private const float FlagOffset = -66 / Style.WorldUnit;

    /// <summary>
    /// Horizontal offset of a side's second archer from the first, in world units. Negative values are further from the opponent.
    /// </summary>
    private const float SecondArcherOffset = -1.1f;

    public static string GetPlatformTemplate(World world) => $"Prefabs/Platforms/{world}";

    public static string GetBackgroundTemplate(World world, string variant) => $"Prefabs/Backs/{world}/Layers_{world}_{variant}";

    public static void Register()
    {
        foreach (var world in Enum.GetValues<World>()) Templates.Register(GetPlatformTemplate(world), parent => BuildPlatform(world, parent));
    }

    private static SceneObject BuildPlatform(World world, Transform? parent)
    {
        var platform = new SceneObject(world.ToString(), parent);
        platform.Add(new Platform { SubPlatforms = [AddSubPlatform(platform, 0), AddSubPlatform(platform, SecondArcherOffset)] });
        platform.Add(new PlatformView(world.Paper()));
        AddGround(platform, "Deck", new(0, StandHeight - DeckThickness / 2), new(2 * DeckHalfWidth, DeckThickness));
        AddGround(platform, "Column", new(0, (StandHeight - DeckThickness) / 2 - 1), new(2 * ColumnHalfWidth, StandHeight - DeckThickness + 2));
        return platform;
    }

    private static SubPlatform AddSubPlatform(SceneObject platform, float x)
    {
        var subPlatform = new SceneObject("Place", platform.Transform);
        subPlatform.Transform.LocalPosition = new(x, SubPlatformHeight, 0);
        return subPlatform.Add(new SubPlatform { StandPoint = Point("Stand", 0), FlagPoint = Point("Flag", FlagOffset) });

        Transform Point(string name, float offsetX)
        {
            var point = new SceneObject(name, subPlatform.Transform).Transform;
            point.LocalPosition = new(offsetX, StandHeight - SubPlatformHeight, 0);
            return point;
        }
    }

    private static void AddGround(SceneObject platform, string name, Vector2 centre, Vector2 size)
    {
        var ground = new SceneObject(name, platform.Transform) { Layer = GameLayers.Geometry };
        ground.Transform.LocalPosition = new(centre, 0);
        ground.Add<StuffDamageReceiver>();
        ground.Add(new BoxCollider { Size = size });
    }
}
