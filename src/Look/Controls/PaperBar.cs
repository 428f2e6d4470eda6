using System.Numerics;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>The strip of coloured paper in a bar's slot. What changes is drawn in the next frame.</summary>
/// <param name="world">Whose paper it is.</param>
public sealed class PaperBar(PaperWorld world) : Graphic
{
    /// <summary>How much of the slot it fills, 0 to 1.</summary>
    public float Part { get; set; }

    public SKColor Strip { get; set; } = Style.Gold;

    /// <summary>How much it filled before, in <see cref="FormerStrip"/>: what was gained stands out.</summary>
    public float FormerPart { get; set; }

    public SKColor FormerStrip { get; set; } = Style.GoldDark;

    /// <summary>Grows to the left.</summary>
    public bool FromRight { get; init; }

    /// <summary>Stands on the strip, or beside it while there is more room.</summary>
    public string Text { get; set; } = "";

    protected override object? Look => (Part, Strip, FormerPart, FormerStrip, Text);

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, world);
        if (Part > 0) CardParts.Strip(paper, 0, 0, size.X, size.Y, Part, Strip, FromRight);
        if (FormerPart > 0) CardParts.Strip(paper, 0, 0, size.X, size.Y, FormerPart, FormerStrip, FromRight);
        if (Text != "") CardParts.Number(paper, SKRect.Create(size.X, size.Y), Text, Part);
    }
}
