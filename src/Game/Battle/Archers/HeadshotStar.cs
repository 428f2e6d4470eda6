/*
 * Bursts a paper star at the place of a head: Show spawns an object that removes itself, and the
 * age summed up frame by frame drives how far Draw has grown it.
 */
using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>A star of paper that bursts out behind a head that was hit.</summary>
public sealed class HeadshotStar : PaperDrawable
{
    private const float Radius = 66, GrowTime = 0.14f, LifeTime = 0.42f;

    private float age;

    public static void Show(Transform head)
    {
        // Without a parent, the star stays where the head was at the hit.
        var star = new SceneObject("Star") { Position = head.Position };
        star.Add(new HeadshotStar { SortingOrder = -1 });
        star.Destroy(LifeTime);
    }

    protected override void OnFrame() => age += Time.Delta;

    /// <summary>
    /// Growth is full at 0.14 s; the cap holds it there until removal at 0.42 s.
    /// </summary>
    protected override void Draw(Paper paper) => Impact.Star(paper, default, Radius, Math.Min(age / GrowTime, 1));
}
