using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// A viewport onto larger content, which the player scrolls by dragging, flinging or turning the mouse wheel. Drags along an axis that
/// can't scroll are passed on to the enclosing scroll view. <see cref="Content"/> must be a direct child of <see cref="Viewport"/>.
/// </summary>
[StepOrder(1001)]                                           // after layout groups
public class ScrollView : Component, IDraggable, IScrollable
{
    /// <summary>Speed below which a fling ends, in canvas units per second.</summary>
    private const float MinSpeed = 1;

    /// <summary>
    /// Scroll speed, in canvas units per second, above which a touch only stops the content and doesn't click the element under it.
    /// </summary>
    private const float HaltingSpeed = 250;

    /// <summary>Distance that is too small to see, in canvas units.</summary>
    private const float Negligible = 0.5f;

    /// <summary>Rate at which smooth scrolling approaches its target, per second. Higher values get there sooner.</summary>
    private const float GlideRate = 16;

    /// <summary>Smoothing rate for the velocity measured during a drag, per second. Higher values follow the finger more closely.</summary>
    private const float VelocityFollowRate = 10;

    private RectTransform? viewport;

    /// <summary>
    /// Exact position of the content. The content is drawn at <see cref="pixelPosition"/>, which is rounded to whole pixels.
    /// </summary>
    private Vector2 position;
    private Vector2 pixelPosition;

    private Vector2 positionLastFrame;
    private Vector2 sizeLastFrame;

    private Vector2 pointerAtDragStart;
    private Vector2 positionAtDragStart;

    /// <summary>Velocity of a fling, in canvas units per second.</summary>
    private Vector2 velocity;

    /// <summary>Distance left to scroll smoothly after a wheel step or <see cref="Reveal"/>, in canvas units.</summary>
    private Vector2 remainingGlide;

    private bool isDragForwarded;

    /// <summary>The pointer of the current or latest drag. Drags by other fingers are ignored until it is released.</summary>
    private PointerEvent? dragPointer;

    public RectTransform Content { get; set; } = null!;

    public RectTransform Viewport { get => viewport ?? Object.Rect; set => viewport = value; }

    public bool Horizontal { get; set; } = true;

    public bool Vertical { get; set; } = true;

    public ScrollLimit Limit { get; set; } = ScrollLimit.Elastic;

    /// <summary>Approximate time that the content takes to spring back, in seconds.</summary>
    public float Elasticity { get; set; } = 0.1f;

    /// <summary>How easily the content can be dragged beyond its ends. Higher values stretch further, and 0 prevents it.</summary>
    public float Stretch { get; set; } = 0.55f;

    public bool HasInertia { get; set; } = true;

    /// <summary>Fraction of its speed that a fling keeps after one second. Lower values stop the content sooner.</summary>
    public float Deceleration { get; set; } = 0.135f;

    /// <summary>Distance that one step of the mouse wheel moves the content, in canvas units.</summary>
    public float WheelStep { get; set; } = 140;

    /// <summary>
    /// The enclosing scroll view, which receives drags and wheel steps that this one can't use. If null, it is found automatically.
    /// </summary>
    public ScrollView? Outer { get; set; }

    /// <summary>Velocity of the content, in canvas units per second, with y pointing up.</summary>
    public Vector2 Velocity { get => velocity; set => velocity = value; }

    public bool IsDragged { get; private set; }

    /// <summary>
    /// Raised with the new <see cref="NormalizedPosition"/> after the content has moved or changed size, at most once per frame.
    /// </summary>
    public event Action<Vector2>? ValueChanged;

    /// <summary>Scroll position, from (0, 0) at the bottom left end to (1, 1) at the top right end.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(HorizontalNormalizedPosition, VerticalNormalizedPosition);
        set => (HorizontalNormalizedPosition, VerticalNormalizedPosition) = (value.X, value.Y);
    }

    public float HorizontalNormalizedPosition { get => GetNormalized(0); set => SetNormalized(0, value); }

    public float VerticalNormalizedPosition { get => GetNormalized(1); set => SetNormalized(1, value); }

    /// <summary>Creates a scroll view that fills its parent, with empty content anchored to the top left corner.</summary>
    public static ScrollView Create(RectTransform parent, string name = "Scroll", bool horizontal = false, bool vertical = true)
    {
        var frame = new SceneObject(name, parent);
        frame.Rect.Stretch();
        frame.Add<HitArea>();
        frame.Add<Mask>();
        var content = new SceneObject("Content", frame.Rect).Rect.Anchor(0, 1);
        content.Pivot = new(0, 1);

        if (!horizontal)
        {
            content.SizeDelta = new(0, content.Height);
            content.AnchorMin = new(0, 1);
            content.AnchorMax = new(1, 1);
        }
        if (!vertical)
        {
            content.SizeDelta = new(content.Width, 0);
            content.AnchorMin = new(0, 0);
            content.AnchorMax = new(0, 1);
        }

        return frame.Add(new ScrollView { Content = content, Horizontal = horizontal, Vertical = vertical });
    }

    public void StopMovement() => velocity = remainingGlide = default;

    /// <summary>Scrolls smoothly until an element of the content is fully visible, with a margin around it in canvas units.</summary>
    public virtual void Reveal(RectTransform element, float margin = 20)
    {
        var view = Viewport.Rect;
        var low = Viewport.ToLocal(element.ToWorld(new(element.Rect.Left, element.Rect.Bottom, 0)));
        var high = Viewport.ToLocal(element.ToWorld(new(element.Rect.Right, element.Rect.Top, 0)));

        float x = Horizontal ? OffsetInto(view.Left, view.Right, low.X, high.X) : 0;
        float y = Vertical ? OffsetInto(view.Bottom, view.Top, low.Y, high.Y) : 0;
        velocity = default;
        remainingGlide = LimitToContent(new(x, y));

        float OffsetInto(float viewStart, float viewEnd, float start, float end)
        {
            if (start - margin < viewStart) return viewStart - start + margin;
            if (end + margin > viewEnd) return viewEnd - end - margin;
            return 0;
        }
    }

    public virtual void OnDragPossible(PointerEvent pointer)
    {
        if (velocity.Length() > HaltingSpeed) pointer.CanClick = false;
        StopMovement();
        FindOuter()?.OnDragPossible(pointer);
    }

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (!CanDrag(pointer)) return;

        var moved = Vector2.Abs(pointer.Position - pointer.PressPosition);
        int dragAxis = moved.X > moved.Y ? 0 : 1;
        isDragForwarded = FindOuter() is not null && !CanScroll(dragAxis);
        if (isDragForwarded)
        {
            Outer!.OnBeginDrag(pointer);
            return;
        }

        StopMovement();
        ReadPosition();
        IsDragged = true;
        dragPointer = pointer;
        pointerAtDragStart = Canvas.ToLocal(Viewport, pointer.Position);
        positionAtDragStart = position;
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (!CanDrag(pointer)) return;
        if (isDragForwarded)
        {
            Outer!.OnDrag(pointer);
            return;
        }
        if (!IsDragged) OnBeginDrag(pointer); // the drag began on another element, which has forwarded it
        if (!IsDragged) return;

        var moved = Canvas.ToLocal(Viewport, pointer.Position) - pointerAtDragStart;
        var target = positionAtDragStart + new Vector2(Horizontal ? moved.X : 0, Vertical ? moved.Y : 0);
        var correction = CorrectionAfter(target - position);
        MoveTo(Limit switch
        {
            ScrollLimit.Free => target,
            ScrollLimit.Clamped => target + correction,
            _ => target + correction - new Vector2(RubberBand(correction.X, Viewport.Width), RubberBand(correction.Y, Viewport.Height)),
        });
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        if (!CanDrag(pointer)) return;
        if (isDragForwarded) Outer!.OnEndDrag(pointer);
        IsDragged = isDragForwarded = false;
    }

    public virtual void OnScroll(PointerEvent pointer)
    {
        var wheel = pointer.Scroll;
        Vector2 steps;
        if (!Vertical) steps = new(wheel.Y - wheel.X, 0);
        else if (Horizontal) steps = -wheel;
        else steps = new(0, -wheel.Y);

        ReadPosition();
        var newGlide = LimitToContent(remainingGlide + steps * WheelStep);
        bool isAtEnd = Vector2.Distance(newGlide, remainingGlide) < Negligible;
        if (isAtEnd)
        {
            FindOuter()?.OnScroll(pointer);
            return;
        }

        remainingGlide = newGlide;
        velocity = default;
    }

    protected internal override void OnLateFrame()
    {
        if (Content is null || Content.Object.IsDestroyed) return;

        // An element that forwards a drag can't report the end of the drag if it has been hidden or destroyed in the meantime.
        if (IsDragged && dragPointer is { IsDragging: false }) OnEndDrag(dragPointer);

        ReadPosition();
        float seconds = Stage.Clock.UnscaledDelta;
        if (IsDragged) MeasureVelocity(seconds);
        else Advance(seconds);

        var size = Content.Size;
        if (position == positionLastFrame && size == sizeLastFrame) return;
        positionLastFrame = position;
        sizeLastFrame = size;
        ValueChanged?.Invoke(NormalizedPosition);
    }

    protected internal override void OnDisabled()
    {
        StopMovement();
        IsDragged = isDragForwarded = false;
    }

    private bool CanDrag(PointerEvent pointer) => pointer.Button == 0 && (!IsDragged || pointer == dragPointer);

    private ScrollView? FindOuter() => Outer ??= Transform.Parent?.Object.GetInParents<ScrollView>();

    /// <summary>Whether the content can scroll along an axis: 0 is horizontal, 1 is vertical.</summary>
    private bool CanScroll(int axis)
    {
        bool isAllowed = axis == 0 ? Horizontal : Vertical;
        return isAllowed && Content.Size[axis] * Content.LocalScale[axis] > Viewport.Size[axis] + Negligible;
    }

    /// <summary>Measures the velocity of a drag. The content keeps moving at this velocity when the player lets go.</summary>
    private void MeasureVelocity(float seconds)
    {
        if (seconds <= 0) return;
        var current = (position - positionLastFrame) / seconds;
        velocity = HasInertia ? Vector2.Lerp(velocity, current, Math.Min(1, seconds * VelocityFollowRate)) : default;
    }

    /// <summary>Moves the content while it isn't being dragged: by smooth scrolling, a fling or springing back.</summary>
    private void Advance(float seconds)
    {
        var target = position;
        if (remainingGlide != default)
        {
            bool isLastStep = remainingGlide.Length() < Negligible;
            var step = isLastStep ? remainingGlide : remainingGlide * (1 - MathF.Exp(-GlideRate * seconds));
            target += step;
            remainingGlide -= step;
        }

        var correction = CorrectionAfter(default);
        for (int axis = 0; axis < 2; axis++)
        {
            if (Limit == ScrollLimit.Elastic && correction[axis] != 0)
                SpringBack(ref target, correction, axis, seconds);
            else if (HasInertia && velocity[axis] != 0)
            {
                velocity[axis] *= MathF.Pow(Deceleration, seconds);
                if (MathF.Abs(velocity[axis]) < MinSpeed) velocity[axis] = 0;
                target[axis] += velocity[axis] * seconds;
            }
            else velocity[axis] = 0;
        }

        if (Limit == ScrollLimit.Clamped)
        {
            var clamping = CorrectionAfter(target - position);
            target += clamping;
            if (clamping.X != 0) velocity.X = 0;
            if (clamping.Y != 0) velocity.Y = 0;
        }
        if (target != position) MoveTo(target);
    }

    /// <summary>
    /// Moves the target position back towards the limits along one axis, like a critically damped spring. The result is exact for any frame
    /// duration.
    /// </summary>
    private void SpringBack(ref Vector2 target, Vector2 correction, int axis, float seconds)
    {
        const float restDistance = 0.3f;
        const float restSpeed = 20;

        float omega = 2 / MathF.Max(Elasticity, 0.001f);
        float decay = MathF.Exp(-omega * seconds);
        float distance = -correction[axis];
        float push = velocity[axis] + omega * distance;
        float newDistance = (distance + push * seconds) * decay;
        velocity[axis] = (velocity[axis] - omega * push * seconds) * decay;
        if (MathF.Abs(newDistance) < restDistance && MathF.Abs(velocity[axis]) < restSpeed)
            newDistance = velocity[axis] = 0;
        target[axis] += correction[axis] + newDistance;
    }

    /// <summary>
    /// Returns how far the content moves beyond its end when the player drags it there. Resistance grows with the distance, so the result
    /// is always less than the viewport length.
    /// </summary>
    /// <param name="overshoot">How far the content would move without resistance, in canvas units. The result has the same sign.</param>
    /// <param name="viewportLength">Length of the viewport along the same axis, in canvas units.</param>
    private float RubberBand(float overshoot, float viewportLength)
    {
        if (viewportLength <= 0) return 0;
        float share = 1 - 1 / (MathF.Abs(overshoot) * Stretch / viewportLength + 1);
        return share * viewportLength * (overshoot < 0 ? -1 : 1);
    }

    /// <summary>Shortens a movement so that the viewport stays within the content.</summary>
    private Vector2 LimitToContent(Vector2 offset) => Limit == ScrollLimit.Free ? offset : offset + CorrectionAfter(offset);

    /// <summary>
    /// Returns the movement that would bring the content back to its limits after it has moved by <paramref name="offset"/>.
    /// </summary>
    private Vector2 CorrectionAfter(Vector2 offset)
    {
        var view = Viewport.Rect;
        var (low, size) = ContentBounds();
        return new(
            Horizontal ? Correction(0, view.Left, view.Width) : 0,
            Vertical ? Correction(1, view.Bottom, view.Height) : 0);

        float Correction(int axis, float viewStart, float viewLength)
        {
            float start = low[axis] + offset[axis];
            float length = size[axis];
            if (length < viewLength)
            {
                // Content smaller than the viewport rests at its pivot.
                start -= (viewLength - length) * Content.Pivot[axis];
                length = viewLength;
            }

            if (start > viewStart) return viewStart - start;
            float end = start + length;
            float viewEnd = viewStart + viewLength;
            return end < viewEnd ? viewEnd - start - length : 0;
        }
    }

    /// <summary>Returns the bottom left corner and the size of the content, in the viewport's coordinates.</summary>
    private (Vector2 Low, Vector2 Size) ContentBounds()
    {
        var own = Content.Rect;
        var scale = new Vector2(Content.LocalScale.X, Content.LocalScale.Y);
        var place = new Vector2(Content.LocalPosition.X, Content.LocalPosition.Y) + (position - pixelPosition);
        return (place + new Vector2(own.Left, own.Bottom) * scale, own.Size * scale);
    }

    /// <summary>Updates <see cref="position"/> if other code has moved the content since the last <see cref="MoveTo"/>.</summary>
    private void ReadPosition()
    {
        if (Content.AnchoredPosition != pixelPosition) position = pixelPosition = Content.AnchoredPosition;
    }

    /// <summary>
    /// Moves the content to a position, rounded to whole pixels so that the content keeps its shape while moving. Remembers the exact
    /// position.
    /// </summary>
    private void MoveTo(Vector2 target)
    {
        position = target;
        float scale = Canvas.PixelsPerUnit;
        pixelPosition = new(MathF.Round(target.X * scale) / scale, MathF.Round(target.Y * scale) / scale);
        Content.AnchoredPosition = pixelPosition;
    }

    private float GetNormalized(int axis)
    {
        ReadPosition();
        var (start, viewStart, hidden) = HiddenPart(axis);
        if (hidden <= 0.01f) return viewStart > start ? 1 : 0;
        return (viewStart - start) / hidden;
    }

    private void SetNormalized(int axis, float value)
    {
        ReadPosition();
        var (start, viewStart, hidden) = HiddenPart(axis);
        if (hidden <= 0.01f) return;
        var target = position;
        target[axis] += viewStart - value * hidden - start;
        MoveTo(target);
    }

    /// <summary>
    /// Returns the start of the content and of the viewport along an axis, and how much longer the content is than the viewport.
    /// </summary>
    private (float Start, float ViewStart, float Hidden) HiddenPart(int axis)
    {
        var (low, size) = ContentBounds();
        var view = Viewport.Rect;
        return (low[axis], axis == 0 ? view.Left : view.Bottom, size[axis] - view.Size[axis]);
    }
}
