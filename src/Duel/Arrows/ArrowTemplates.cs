using Kelthorn.App;
using Kelthorn.Engine;
using Kelthorn.Look;

namespace Kelthorn.Arrows;

/// <summary>Scene object templates for all arrows. Their origin is the centre of the shaft, and their x axis points to the tip.</summary>
public static class ArrowTemplates
{
    /// <summary>Half the length of the shaft, in world units.</summary>
    private const float HalfLength = ArrowView.HalfLength / Style.WorldUnit;

    /// <summary>Distance from the centre of the shaft to the tip, in world units.</summary>
    public const float TipOffset = HalfLength * 1.12f;

    private const float BackOffset = -HalfLength * 0.95f;

    /// <summary>Template path for the arrows that a cluster arrow splits into.</summary>
    public const string SubCluster = "Prefabs/Arrows/ClusterArrow/SubCluster";

    /// <summary>Returns the template path for an arrow type.</summary>
    public static string PathOf(ArrowheadType type) => $"Prefabs/Arrows/{type}Arrow/{type}Arrow";

    public static void Register()
    {
        foreach (var type in Enum.GetValues<ArrowheadType>().Where(static type => ArrowheadParams.GetOtherType(type) is not null))
        {
            string name = $"{type}Arrow";
            var kind = (ArrowKind)type;
            Templates.Register(PathOf(type), parent => Build(name, kind, parent));
        }

        ArrowTrailSpecialEffect.Register();
        Templates.Register(SubCluster, static parent => Build(nameof(SubCluster), ArrowKind.Plain, parent));
    }

    private static SceneObject Build(string name, ArrowKind kind, Transform? parent)
    {
        var arrow = new SceneObject(name, parent) { Layer = GameLayers.Arrow };
        new SceneObject("Back", arrow.Transform).Transform.LocalPosition = new(BackOffset, 0, 0);
        new SceneObject("Spike", arrow.Transform).Transform.LocalPosition = new(TipOffset, 0, 0);

        arrow.Add(new ArrowView { Kind = kind });
        arrow.Add<ArrowTrailSpecialEffect>();
        if (kind == ArrowKind.Arc) arrow.Add<ArcArrowDamage>();
        if (kind is ArrowKind.Bomb or ArrowKind.Arc) arrow.Add(new ShakeOnHit(0.35f, 0.09f));
        return arrow;
    }
}
