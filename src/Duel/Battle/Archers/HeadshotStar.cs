using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>A paper star that bursts out behind an archer's head after a headshot.</summary>
public sealed class HeadshotStar : PaperDrawable
{
    /// <summary>How long the star takes to grow, and to shrink again at the end, in seconds.</summary>
    private const float GrowTime = 0.14f;

    private const float LifeTime = 0.42f;

    /// <summary>Radius of the star behind the archer's head, in canvas units.</summary>
    private const float HeadRadius = 66;

    /// <summary>Radius of the star behind the archer's portrait, in canvas units.</summary>
    private const float PanelRadius = 130;

    /// <summary>Distance of the left archer's portrait from the left edge of the HUD, in canvas units.</summary>
    private const float LeftPortraitDistance = 94;

    /// <summary>Distance of the right archer's portrait from the right edge of the HUD, in canvas units.</summary>
    private const float RightPortraitDistance = 182;

    /// <summary>Distance of the portraits from the top edge of the HUD, in canvas units.</summary>
    private const float PortraitTop = 81;

    private readonly float radius;
    private float age;

    private HeadshotStar(float radius) => (this.radius, SortingOrder) = (radius, -1);

    public static void Show(Transform head) => Add(HeadRadius).Position = head.Position;

    /// <summary>Shows a star behind the portrait of the archer who was hit.</summary>
    /// <param name="side">The archer's side.</param>
    public static void ShowAtPanel(Side side)
    {
        float aspect = Stage.Current.Screen.Aspect, height = Canvas.ReferenceHeight(1 / aspect), width = height * aspect;
        float x = side == Side.Left ? LeftPortraitDistance : width - RightPortraitDistance;
        RoundCamera.I.PutInFront(Add(PanelRadius).Transform, new(x / width, 1 - PortraitTop / height));
    }

    protected override void OnFrame() => age += Time.Delta;

    protected override void Draw(Paper paper) => Impact.Star(paper, default, radius, Math.Clamp(Math.Min(age, LifeTime - age) / GrowTime, 0, 1));

    private static SceneObject Add(float radius)
    {
        var star = new SceneObject("Star");
        star.Add(new HeadshotStar(radius));
        star.Destroy(LifeTime);
        return star;
    }
}
