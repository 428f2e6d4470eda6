using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// The rectangle of something on a canvas, tied to its parent's rectangle by two anchors (0, 0 is the lower left corner, 1, 1 the upper right one).
/// Lengths are canvas units, y up. With both anchors on one point the size is <see cref="SizeDelta"/>; with anchors apart it stretches with the parent.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f), anchoredPosition, sizeDelta = new(100);
    private float depth;
    private Vector2 size;
    private bool sizeStale = true;

    internal RectTransform(SceneObject owner) : base(owner) { }

    /// <summary>Its size has changed.</summary>
    public event Action? SizeChanged;

    public Vector2 AnchorMin { get => anchorMin; set { anchorMin = value; Resized(); } }

    public Vector2 AnchorMax { get => anchorMax; set { anchorMax = value; Resized(); } }

    /// <summary>The point of the rectangle (0 to 1) that is placed, and round which it turns and grows.</summary>
    public Vector2 Pivot { get => pivot; set { pivot = value; Moved(); } }

    /// <summary>From the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition { get => anchoredPosition; set { anchoredPosition = value; Moved(); } }

    /// <summary>How much larger the rectangle is than the room between its anchors.</summary>
    public Vector2 SizeDelta { get => sizeDelta; set { sizeDelta = value; Resized(); } }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            sizeDelta -= change;
            anchoredPosition += change * (Vector2.One - pivot);
            Resized();
        }
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            sizeDelta += change;
            anchoredPosition += change * pivot;
            Resized();
        }
    }

    public Vector2 Size
    {
        get
        {
            if (!sizeStale) return size;
            size = sizeDelta + (anchorMax - anchorMin) * ParentSize;
            sizeStale = false;
            return size;
        }
    }

    public float Width => Size.X;

    public float Height => Size.Y;

    /// <summary>The rectangle in its own space: the pivot is at 0, 0.</summary>
    public Area Rect => new(-pivot.X * Width, -pivot.Y * Height, Width, Height);

    private Vector2 ParentSize => (Parent as RectTransform)?.Size ?? Vector2.Zero;

    public override Vector3 LocalPosition
    {
        get => new(anchoredPosition + AnchorPoint, depth);
        set
        {
            anchoredPosition = new Vector2(value.X, value.Y) - AnchorPoint;
            depth = value.Z;
            Moved();
        }
    }

    /// <summary>Where the anchors are, seen from the parent's pivot.</summary>
    private Vector2 AnchorPoint
    {
        get
        {
            if (Parent is not RectTransform parent) return Vector2.Zero;
            return (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) * parent.Size;
        }
    }

    /// <summary>Sets the size whatever the anchors are.</summary>
    public void SetSize(Vector2 wanted) => SizeDelta = wanted - (anchorMax - anchorMin) * ParentSize;

    public void SetWidth(float width) => SetSize(new(width, Height));

    public void SetHeight(float height) => SetSize(new(Width, height));

    /// <summary>Both anchors on one point of the parent.</summary>
    public RectTransform Anchor(float x, float y)
    {
        anchorMin = anchorMax = new(x, y);
        Resized();
        return this;
    }

    /// <summary>Fills the parent but for margins.</summary>
    public RectTransform Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        (anchorMin, anchorMax) = (Vector2.Zero, Vector2.One);
        (OffsetMin, OffsetMax) = (new(left, bottom), new(-right, -top));
        return this;
    }

    /// <summary>Lower left, upper left, upper right, lower right in the world.</summary>
    public void WorldCorners(Span<Vector3> corners)
    {
        var r = Rect;
        corners[0] = ToWorld(new(r.Left, r.Bottom, 0));
        corners[1] = ToWorld(new(r.Left, r.Top, 0));
        corners[2] = ToWorld(new(r.Right, r.Top, 0));
        corners[3] = ToWorld(new(r.Right, r.Bottom, 0));
    }

    /// <summary>Whether a point of this rectangle's own space lies in it.</summary>
    public bool Contains(Vector2 local) => Rect.Contains(local);

    private void Resized()
    {
        var former = size;
        bool known = !sizeStale;
        sizeStale = true;
        Moved();
        if (!known || former != Size) SizeChanged?.Invoke();
    }

    private protected override void OnParentMoved()
    {
        if (anchorMin == anchorMax) Moved();
        else Resized();
    }
}
