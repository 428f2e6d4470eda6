using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// A rectangle on a canvas. Two anchors attach it to its parent's rectangle. If both anchors are at the same point, the size is
/// <see cref="SizeDelta"/>. Otherwise, the rectangle stretches with its parent. Lengths are in canvas units, and y points up.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 anchorMin = new(0.5f);
    private Vector2 anchorMax = new(0.5f);
    private Vector2 pivot = new(0.5f);
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta = new(100);
    private float depth;
    private Vector2 size;
    private bool isSizeStale = true;

    internal RectTransform(SceneObject owner) : base(owner) { }

    /// <summary>
    /// Raised when <see cref="Size"/> has changed. May also be raised without a change if the previous size was never read.
    /// </summary>
    public event Action? SizeChanged;

    /// <summary>
    /// Anchor of the bottom left corner, as a fraction of the parent's size. (0, 0) is the parent's bottom left, (1, 1) its top right.
    /// </summary>
    public Vector2 AnchorMin { get => anchorMin; set { anchorMin = value; OnResized(); } }

    /// <summary>
    /// Anchor of the top right corner, as a fraction of the parent's size. (0, 0) is the parent's bottom left, (1, 1) its top right.
    /// </summary>
    public Vector2 AnchorMax { get => anchorMax; set { anchorMax = value; OnResized(); } }

    /// <summary>
    /// Centre of rotation and scaling, and the reference point for <see cref="AnchoredPosition"/>. Ranges from (0, 0) at the rectangle's
    /// bottom left to (1, 1) at its top right.
    /// </summary>
    public Vector2 Pivot { get => pivot; set { pivot = value; OnMoved(); } }

    /// <summary>Pivot position relative to the anchors, in canvas units.</summary>
    public Vector2 AnchoredPosition { get => anchoredPosition; set { anchoredPosition = value; OnMoved(); } }

    /// <summary>How much larger the rectangle is than the area between its anchors. Negative values make it smaller.</summary>
    public Vector2 SizeDelta { get => sizeDelta; set { sizeDelta = value; OnResized(); } }

    /// <summary>Offset of the bottom left corner from the bottom left anchor.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            sizeDelta -= change;
            anchoredPosition += change * (Vector2.One - pivot);
            OnResized();
        }
    }

    /// <summary>Offset of the top right corner from the top right anchor.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            sizeDelta += change;
            anchoredPosition += change * pivot;
            OnResized();
        }
    }

    public Vector2 Size
    {
        get
        {
            if (!isSizeStale) return size;
            size = sizeDelta + (anchorMax - anchorMin) * ParentSize;
            isSizeStale = false;
            return size;
        }
    }

    public float Width => Size.X;

    public float Height => Size.Y;

    /// <summary>The rectangle in local space, with the pivot at (0, 0).</summary>
    public Area Rect => new(-pivot.X * Width, -pivot.Y * Height, Width, Height);

    private Vector2 ParentSize => (Parent as RectTransform)?.Size ?? Vector2.Zero;

    public override Vector3 LocalPosition
    {
        get => new(anchoredPosition + AnchorPoint, depth);
        set
        {
            anchoredPosition = new Vector2(value.X, value.Y) - AnchorPoint;
            depth = value.Z;
            OnMoved();
        }
    }

    /// <summary>
    /// Origin of <see cref="AnchoredPosition"/>, relative to the parent's pivot. If the anchors differ, <see cref="Pivot"/> determines
    /// where it lies between them.
    /// </summary>
    private Vector2 AnchorPoint
    {
        get
        {
            if (Parent is not RectTransform parent) return Vector2.Zero;
            return (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) * parent.Size;
        }
    }

    /// <summary>Sets the size, regardless of the anchors.</summary>
    public void SetSize(Vector2 newSize) => SizeDelta = newSize - (anchorMax - anchorMin) * ParentSize;

    public void SetWidth(float width) => SetSize(new(width, Height));

    public void SetHeight(float height) => SetSize(new(Width, height));

    /// <summary>Sets both anchors to the same point of the parent, from (0, 0) at its bottom left to (1, 1) at its top right.</summary>
    public RectTransform Anchor(float x, float y)
    {
        anchorMin = anchorMax = new(x, y);
        OnResized();
        return this;
    }

    /// <summary>Stretches the rectangle to fill its parent, minus the given margins.</summary>
    public RectTransform Stretch(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        (anchorMin, anchorMax) = (Vector2.Zero, Vector2.One);
        OffsetMin = new(left, bottom);
        OffsetMax = new(-right, -top);
        return this;
    }

    /// <summary>Writes the four corners to a span, in world space and clockwise from the bottom left.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var r = Rect;
        corners[0] = ToWorld(new(r.Left, r.Bottom, 0));
        corners[1] = ToWorld(new(r.Left, r.Top, 0));
        corners[2] = ToWorld(new(r.Right, r.Top, 0));
        corners[3] = ToWorld(new(r.Right, r.Bottom, 0));
    }

    /// <summary>Whether a point in local space, measured from the pivot, lies inside this rectangle.</summary>
    public bool Contains(Vector2 local) => Rect.Contains(local);

    private void OnResized()
    {
        var former = size;
        bool isSizeKnown = !isSizeStale;
        isSizeStale = true;
        OnMoved();
        if (!isSizeKnown || former != Size) SizeChanged?.Invoke();
    }

    private protected override void OnParentMoved()
    {
        if (anchorMin == anchorMax) OnMoved();
        else OnResized();
    }
}
