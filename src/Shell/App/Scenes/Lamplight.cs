using System.Numerics;
using Kelthorn.Ui;
using SkiaSharp;

namespace Kelthorn.App;

/// <summary>Where the lamp hangs in a page of this size: covers close and open round it.</summary>
internal readonly struct Lamplight
{
    /// <summary>From the middle of a drawing.</summary>
    private static readonly Vector2 place = new(0, -110);

    public Lamplight(Vector2 size)
    {
        var middle = size / 2 + place * PaperBackground.ScaleIn(size);
        (Middle, Reach) = (new(middle.X, middle.Y), Vector2.Max(middle, size - middle).Length());
    }

    public SKPoint Middle { get; }

    /// <summary>To the farthest corner.</summary>
    public float Reach { get; }
}
