using System.Numerics;
using Kelthorn.Battle;
using Kelthorn.Engine;
using Kelthorn.Look;
using SkiaSharp;

namespace Kelthorn.Tutorial;

/// <summary>Ring that shrinks around an archer to draw the player's attention to them.</summary>
internal sealed class TutorialAimTarget : Graphic
{
    private const float Radius = 118, OutlineWidth = 21, RingWidth = 14;

    /// <summary>How long the ring takes to shrink to its final size, in seconds.</summary>
    private const float ClosingTime = 0.35f;

    /// <summary>Height of the ring's centre above the archer's feet, in world units.</summary>
    private const float CentreHeight = 1.15f;

    private float age;

    public required PaperWorld World { get; init; }

    public required ArcherBody Target { get; init; }

    protected override void OnFrame() => age += Time.Delta;

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        if (!Target.IsAlive()) return;

        var at = OverlayCoordinates.FromWorld(Rect, Target.Position + new Vector2(0, CentreHeight));
        float open = 1 - Math.Min(age / ClosingTime, 1);
        float radius = Radius * (1 + open * open);

        using var paper = new Paper(canvas, World);
        paper.Arc(at, radius, OutlineWidth, 1, paper.Ink);
        paper.Arc(at, radius, RingWidth, 1, Style.Gold);
    }
}
