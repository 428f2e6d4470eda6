using System.Numerics;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>The coloured strip of a progress bar. Changed properties become visible in the next frame.</summary>
/// <param name="world">World whose paper colours the bar uses.</param>
public sealed class PaperBar(PaperWorld world) : Graphic
{
    /// <summary>Filled fraction of the bar, from 0 to 1.</summary>
    public float Part { get; set; }

    public SKColor Strip { get; set; } = Style.Gold;

    /// <summary>
    /// Filled fraction before the latest gain, from 0 to 1. Drawn on top in <see cref="FormerStrip"/>, so that the gain stands out.
    /// </summary>
    public float FormerPart { get; set; }

    public SKColor FormerStrip { get; set; } = Style.GoldDark;

    /// <summary>Whether the bar fills from right to left.</summary>
    public bool FromRight { get; init; }

    /// <summary>Text on the filled part of the bar, or on the empty part if that is longer.</summary>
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
