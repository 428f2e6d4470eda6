using System.Numerics;
using Kelthorn.Engine;
using SkiaSharp;

namespace Kelthorn.Look;

/// <summary>The filled part of a progress bar. Changes to its properties become visible in the next frame.</summary>
/// <param name="world">World whose paper colours the bar uses.</param>
public sealed class PaperBar(PaperWorld world) : Graphic
{
    /// <summary>Filled fraction of the bar, from 0 to 1.</summary>
    public float Fraction { get; set; }

    public SKColor StripColor { get; set; } = Style.Gold;

    /// <summary>
    /// Filled fraction before the latest gain, from 0 to 1. It is drawn on top in <see cref="PreviousStripColor"/> to highlight the gain.
    /// </summary>
    public float PreviousFraction { get; set; }

    public SKColor PreviousStripColor { get; set; } = Style.GoldDark;

    /// <summary>Whether the bar fills from right to left.</summary>
    public bool FromRight { get; init; }

    /// <summary>Text on the filled part of the bar, or on the empty part if that is longer.</summary>
    public string Text { get; set; } = "";

    protected override object? AppearanceKey => (Fraction, StripColor, PreviousFraction, PreviousStripColor, Text);

    protected override void Draw(SKCanvas canvas, Vector2 size)
    {
        using var paper = new Paper(canvas, world);
        if (Fraction > 0) CardParts.Strip(paper, 0, 0, size.X, size.Y, Fraction, StripColor, FromRight);
        if (PreviousFraction > 0)
            CardParts.Strip(paper, 0, 0, size.X, size.Y, PreviousFraction, PreviousStripColor, FromRight);
        if (Text != "") CardParts.BarText(paper, SKRect.Create(size.X, size.Y), Text, Fraction);
    }
}
