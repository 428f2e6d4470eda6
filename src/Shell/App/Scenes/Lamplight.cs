using System.Numerics;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>Position of the lamp that transitions close and open around, for a given page size.</summary>
internal readonly struct Lamplight
{
    /// <summary>Offset of the lamp from the centre of a 1920 × 1080 page. Positive y is down.</summary>
    private static readonly Vector2 offsetFromCenter = new(0, -110);

    public Lamplight(Vector2 size)
    {
        var center = size / 2 + offsetFromCenter * PaperBackground.GetScale(size);
        Center = new(center.X, center.Y);
        Reach = Vector2.Max(center, size - center).Length();
    }

    /// <summary>Position of the lamp, in canvas units from the top left corner. Positive y is down.</summary>
    public SKPoint Center { get; }

    /// <summary>Distance from the lamp to the farthest corner of the page, in canvas units.</summary>
    public float Reach { get; }
}
