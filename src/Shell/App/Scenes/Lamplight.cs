using System.Numerics;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>Position of the lamp on a page of a given size. Transitions close and open around it.</summary>
internal readonly struct Lamplight
{
    /// <summary>Offset of the lamp from the centre of a 1920 × 1080 page. Positive y is down.</summary>
    private static readonly Vector2 place = new(0, -110);

    public Lamplight(Vector2 size)
    {
        var middle = size / 2 + place * PaperBackground.ScaleIn(size);
        Middle = new(middle.X, middle.Y);
        Reach = Vector2.Max(middle, size - middle).Length();
    }

    /// <summary>Position of the lamp, in canvas units from the top left corner. Positive y is down.</summary>
    public SKPoint Middle { get; }

    /// <summary>Distance from the lamp to the farthest corner of the page.</summary>
    public float Reach { get; }
}
