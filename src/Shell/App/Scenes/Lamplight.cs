using System.Numerics;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>Centre and maximum radius of the round opening used in screen transitions, for a given page size.</summary>
internal readonly struct Lamplight
{
    /// <summary>Offset of the opening's centre from the centre of a 1920 × 1080 page. Positive y is down.</summary>
    private static readonly Vector2 offsetFromCenter = new(0, -110);

    public Lamplight(Vector2 size)
    {
        var center = size / 2 + offsetFromCenter * PaperBackground.GetScale(size);
        Center = new(center.X, center.Y);
        Reach = Vector2.Max(center, size - center).Length();
    }

    /// <summary>Centre of the opening, in canvas units from the top left corner of the page. Positive y is down.</summary>
    public SKPoint Center { get; }

    /// <summary>Distance from the opening's centre to the farthest corner of the page, in canvas units.</summary>
    public float Reach { get; }
}
