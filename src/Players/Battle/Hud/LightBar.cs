using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>Pale section of a health or shield bar that shows a recent loss. After a moment, it shrinks to the remaining points.</summary>
internal sealed class LightBar : Graphic
{
    private const float ShrinkTime = 2;

    /// <summary>Easing curve for the shrink animation. Starts slowly to keep the loss visible for a moment.</summary>
    private static readonly Curve shrinkCurve = Curve.Through((0, 0), (0.3f, 0.02f), (0.75f, 0.9f), (1, 1));

    /// <summary>Current length of the pale strip, as a fraction of the bar.</summary>
    private float visibleFraction;

    /// <summary>Length of the pale strip before and after it shrinks, as fractions of the bar.</summary>
    private float startFraction, targetFraction;

    private float startTime;

    public required PaperWorld World { get; init; }

    public required bool FromRight { get; init; }

    /// <summary>Called when the filled fraction of the bar changes. The pale part counts as filled.</summary>
    public required Action<float> Changed { get; init; }

    /// <summary>
    /// Sets the remaining points, as a fraction of the maximum. The pale strip shrinks to this length gradually, but grows immediately.
    /// </summary>
    public void Follow(float fraction)
    {
        if (fraction == targetFraction) return;
        startFraction = visibleFraction;
        targetFraction = fraction;
        startTime = Time.Now;

        if (fraction > visibleFraction)
        {
            visibleFraction = fraction;
            Changed(visibleFraction);
        }
    }

    protected override void OnFrame()
    {
        if (visibleFraction > targetFraction)
        {
            float progress = shrinkCurve.Evaluate((Time.Now - startTime) / ShrinkTime);
            visibleFraction = Math.Max(targetFraction, float.Lerp(startFraction, targetFraction, progress));
            Changed(visibleFraction);
        }
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (visibleFraction <= targetFraction) return;
        using var paper = new Paper(canvas, World);
        CardParts.Strip(paper, 0, 0, size.X, size.Y, visibleFraction, (SKColor)Color.Clamp(), FromRight);
    }
}
