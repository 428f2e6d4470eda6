using Kelthorn.Engine;
using Kelthorn.Level;
using Kelthorn.Look;

namespace Kelthorn.Battle;

/// <summary>Lightning effect at the edge of the screen, shown on the side of an archer hit by electricity.</summary>
public sealed class ScreenLightning : PaperDrawable
{
    private const float LifeTime = 0.4f;

    /// <summary>Time between changes of the lightning's shape, in seconds.</summary>
    private const float ShapeInterval = 0.05f;

    /// <summary>Maximum length of a bolt, in canvas units.</summary>
    private const float Length = 420;

    private float age;

    private ScreenLightning() { }

    public static void Show(Side side)
    {
        if (!RoundCamera.Exists) return;
        var flash = new SceneObject(nameof(ScreenLightning));
        flash.Add(new ScreenLightning());
        RoundCamera.I.PutInFront(flash.Transform, new(side == Side.Left ? 0.03f : 0.97f, 0.25f));
        flash.Destroy(LifeTime);
    }

    protected override void OnFrame() => age += Time.Delta;

    protected override void Draw(Paper paper)
    {
        int shapeNumber = (int)(age / ShapeInterval);
        for (int i = 0; i < 4; i++)
        {
            float length = Length * (0.6f + (i + shapeNumber) % 3 * 0.2f);
            Trail.Bolt(paper, default, Shape.Mul(Shape.Dir(i * 90 + shapeNumber * 31), length), 7, shapeNumber * 5 + i);
        }
    }
}
