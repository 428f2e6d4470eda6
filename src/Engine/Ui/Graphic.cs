using System.Numerics;
using SkiaSharp;

namespace Kelthorn.Engine;

/// <summary>Something on a canvas that draws itself in its rectangle.</summary>
public abstract class Graphic : Component
{
    public RectTransform Rect => Object.Rect;

    /// <summary>Tint: white shows it as it is.</summary>
    public SKColorF Color { get; set; } = SKColors.White;

    public float Alpha
    {
        get => Color.Alpha;
        set => Color = Color.WithAlpha(value);
    }

    /// <summary>0 in its colours, 1 in greys: for what can't be used yet. A text has a single colour: give it another one.</summary>
    public float Grey { get; set; }

    /// <summary>Whether the pointer finds it, and doesn't go through to what lies behind.</summary>
    public bool IsTarget { get; set; }

    /// <summary>How far it draws beyond its rectangle, as shadows do.</summary>
    public float Overhang { get; set; }

    /// <summary>What it covers, from the upper left corner of its rectangle, y down.</summary>
    protected internal SKRect Bounds => new(-Overhang, -Overhang, Rect.Width + Overhang, Rect.Height + Overhang);

    /// <summary>What it covers at most: texts may be wider than their rectangle.</summary>
    protected internal virtual SKRect Reach => Bounds;

    /// <summary>How it was seen in the last frame.</summary>
    internal int LastSeen { get; set; }

    /// <summary>Equal as long as it looks the same, apart from place, size and tint: then nothing has to be drawn anew. Null for what moves.</summary>
    protected internal virtual object? Look => null;

    /// <summary>Draws from the upper left corner of its rectangle, y down, in canvas units.</summary>
    protected internal abstract void Draw(SKCanvas canvas, Vector2 size);

    /// <summary>Whether a point of its rectangle's own space hits it.</summary>
    protected internal virtual bool IsHit(Vector2 local) => Rect.Contains(local);
}
