using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Base class of everything that is drawn on a canvas, such as images and labels.</summary>
public abstract class Graphic : Component
{
    public RectTransform Rect => Object.Rect;

    /// <summary>Tint of the graphic. White leaves its colours unchanged.</summary>
    public SKColorF Color { get; set; } = SKColors.White;

    public float Alpha
    {
        get => Color.Alpha;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>
    /// How much the graphic is desaturated, from 0 (full colour) to 1 (greyscale). Used for elements that aren't available yet. Has no
    /// effect on labels; change their colour instead.
    /// </summary>
    public float Grey { get; set; }

    /// <summary>Whether the graphic reacts to the pointer. If false, pointer input goes through to the elements behind it.</summary>
    public bool IsPointerTarget { get; set; }

    /// <summary>How far the drawing extends beyond the rectangle on each side, in canvas units, for example because of a shadow.</summary>
    public float Overhang { get; set; }

    /// <summary>Area that the graphic covers, relative to the top left corner of its rectangle, with y pointing down.</summary>
    protected internal SKRect Bounds => new(-Overhang, -Overhang, Rect.Width + Overhang, Rect.Height + Overhang);

    /// <summary>
    /// Largest area that the graphic could cover, in the same coordinates as <see cref="Bounds"/>. Text, for example, can be wider than its
    /// rectangle.
    /// </summary>
    protected internal virtual SKRect MaxBounds => Bounds;

    /// <summary>Hash of the graphic's appearance and position when it was last drawn.</summary>
    internal int LastDrawnHash { get; set; }

    /// <summary>
    /// A value that identifies the graphic's appearance. The graphic is redrawn when this value, its position, its size or its tint
    /// changes. If null, the graphic is redrawn every frame.
    /// </summary>
    protected internal virtual object? AppearanceKey => null;

    /// <summary>Draws the graphic in canvas units. The origin is the top left corner of its rectangle, with y pointing down.</summary>
    protected internal abstract void Draw(SKCanvas canvas, Vector2 size);

    /// <summary>Whether the pointer hits the graphic at a position in the local space of its rectangle.</summary>
    protected internal virtual bool IsHit(Vector2 localPosition) => Rect.Contains(localPosition);
}
