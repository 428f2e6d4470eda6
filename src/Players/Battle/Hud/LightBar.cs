using System.Numerics;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Battle;

/// <summary>What has just been lost of a bar: it stays pale for a moment, and then runs after the strip that lies on it.</summary>
internal sealed class LightBar : Graphic
{
    private const float FollowTime = 2;

    private static readonly Curve way = Curve.Through((0, 0), (0.3f, 0.02f), (0.75f, 0.9f), (1, 1));

    private float shown, from, to, start;

    public required PaperWorld World { get; init; }

    public required bool FromRight { get; init; }

    /// <summary>Called with how much of the bar has something on it, the strip or what was lost, whenever that changes.</summary>
    public required Action<float> Changed { get; init; }

    /// <summary>The strip is so long now, as a part of its bar. What grows is followed at once.</summary>
    public void Follow(float part)
    {
        if (part == to) return;
        (from, to, start) = (shown, part, Time.Now);
        if (part > shown) Changed(shown = part);
    }

    protected override void OnFrame()
    {
        if (shown > to) Changed(shown = Math.Max(to, float.Lerp(from, to, way.Evaluate((Time.Now - start) / FollowTime))));
    }

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (shown <= to) return;
        using var paper = new Paper(canvas, World);
        CardParts.Strip(paper, 0, 0, size.X, size.Y, shown, (SKColor)Color.Clamp(), FromRight);
    }
}
