using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>A star of paper that bursts out behind a head that was hit.</summary>
public sealed class HeadshotStar : PaperDrawable
{
    private const float GrowTime = 0.14f, LifeTime = 0.42f;
    private const float AtHead = 66, AtPanel = 130;

    private readonly float radius;
    private float age;

    private HeadshotStar(float radius) => (this.radius, SortingOrder) = (radius, -1);

    public static void Show(Transform head) => Add(AtHead).Position = head.Position;

    /// <summary>The portrait of the one who is hit is on this side of the screen.</summary>
    public static void ShowAtPanel(Side side) => RoundCamera.I.PutInFront(Add(AtPanel).Transform, new Vector2(side == Side.Left ? 0.047f : 0.906f, 0.92f));

    protected override void OnFrame() => age += Time.Delta;

    protected override void Draw(Paper paper) => Impact.Star(paper, default, radius, Math.Min(age / GrowTime, 1));

    private static SceneObject Add(float radius)
    {
        var star = new SceneObject("Star");
        star.Add(new HeadshotStar(radius));
        star.Destroy(LifeTime);
        return star;
    }
}
