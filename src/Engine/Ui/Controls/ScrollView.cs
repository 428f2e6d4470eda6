using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Shows a part of something larger, which the player moves by dragging, throwing or with the wheel. Drags across its direction go to the scroll view
/// it lies in. <see cref="Content"/> is a direct child of <see cref="Viewport"/>.
/// </summary>
[StepOrder(1001)]                                           // after layout groups
public class ScrollView : Component, IDraggable, IScrollable
{
    /// <summary>Units a second below which a throw is over.</summary>
    private const float Slowest = 1;

    /// <summary>Units a second above which a touch only halts the list and doesn't also press what happens to be there.</summary>
    private const float HaltingSpeed = 250;

    private RectTransform? viewport;
    private Vector2 position, shown, former, formerSize;
    private Vector2 pointerStart, positionStart, glide, velocity;
    private bool isPassingOn;

    public RectTransform Content { get; set; } = null!;

    public RectTransform Viewport { get => viewport ?? Object.Rect; set => viewport = value; }

    public bool Horizontal { get; set; } = true;

    public bool Vertical { get; set; } = true;

    public ScrollLimit Limit { get; set; } = ScrollLimit.Elastic;

    /// <summary>Seconds that springing back takes, roughly.</summary>
    public float Elasticity { get; set; } = 0.1f;

    /// <summary>How readily it follows a finger beyond its end; 0 not at all.</summary>
    public float Stretch { get; set; } = 0.55f;

    public bool HasInertia { get; set; } = true;

    /// <summary>The part of its speed that a throw has left after a second.</summary>
    public float Deceleration { get; set; } = 0.135f;

    /// <summary>Units that one step of the wheel moves.</summary>
    public float WheelStep { get; set; } = 140;

    /// <summary>Takes the drags that this one doesn't use. Set by itself when it lies in another scroll view.</summary>
    public ScrollView? Outer { get; set; }

    /// <summary>Units a second, y up.</summary>
    public Vector2 Velocity { get => velocity; set => velocity = value; }

    public bool IsDragged { get; private set; }

    /// <summary>The content has moved or has changed its size; tells the <see cref="NormalizedPosition"/>. Once a frame at most.</summary>
    public event Action<Vector2>? ValueChanged;

    /// <summary>0, 0 shows the lower left end, 1, 1 the upper right one.</summary>
    public Vector2 NormalizedPosition
    {
        get => new(HorizontalNormalizedPosition, VerticalNormalizedPosition);
        set => (HorizontalNormalizedPosition, VerticalNormalizedPosition) = (value.X, value.Y);
    }

    public float HorizontalNormalizedPosition { get => Normalized(0); set => SetNormalized(0, value); }

    public float VerticalNormalizedPosition { get => Normalized(1); set => SetNormalized(1, value); }

    /// <summary>A scroll view that fills its parent, with a masked viewport and an empty content that hangs at the upper left corner.</summary>
    public static ScrollView Create(RectTransform parent, string name = "Scroll", bool horizontal = false, bool vertical = true)
    {
        var frame = new SceneObject(name, parent);
        frame.Rect.Stretch();
        frame.Add<HitArea>();
        frame.Add<Mask>();
        var content = new SceneObject("Content", frame.Rect).Rect.Anchor(0, 1);
        content.Pivot = new(0, 1);
        if (!horizontal) (content.AnchorMin, content.AnchorMax, content.SizeDelta) = (new(0, 1), new(1, 1), new(0, content.Height));
        if (!vertical) (content.AnchorMin, content.AnchorMax, content.SizeDelta) = (new(0, 0), new(0, 1), new(content.Width, 0));
        return frame.Add(new ScrollView { Content = content, Horizontal = horizontal, Vertical = vertical });
    }

    public void StopMovement() => velocity = glide = default;

    /// <summary>Glides to where an element of the content can be seen whole.</summary>
    public virtual void Reveal(RectTransform element, float margin = 20)
    {
        var view = Viewport.Rect;
        var low = Viewport.ToLocal(element.ToWorld(new(element.Rect.Left, element.Rect.Bottom, 0)));
        var high = Viewport.ToLocal(element.ToWorld(new(element.Rect.Right, element.Rect.Top, 0)));
        velocity = default;
        glide = Within(new(Horizontal ? Way(low.X, high.X, view.Left, view.Right) : 0, Vertical ? Way(low.Y, high.Y, view.Bottom, view.Top) : 0));

        float Way(float from, float to, float start, float end) =>
            from - margin < start ? start - from + margin : to + margin > end ? end - to - margin : 0;
    }

    public virtual void OnDragPossible(PointerEvent pointer)
    {
        if (velocity.Length() > HaltingSpeed) pointer.CanClick = false;
        StopMovement();
        FindOuter()?.OnDragPossible(pointer);
    }

    public virtual void OnBeginDrag(PointerEvent pointer)
    {
        if (pointer.Button != 0) return;
        var way = Vector2.Abs(pointer.Position - pointer.PressPosition);
        isPassingOn = FindOuter() is not null && !Uses(way.X > way.Y ? 0 : 1);
        if (isPassingOn) { Outer!.OnBeginDrag(pointer); return; }
        StopMovement();
        ReadPosition();
        (IsDragged, pointerStart, positionStart) = (true, Canvas.ToLocal(Viewport, pointer.Position), position);
    }

    public virtual void OnDrag(PointerEvent pointer)
    {
        if (pointer.Button != 0) return;
        if (isPassingOn) { Outer!.OnDrag(pointer); return; }
        if (!IsDragged) OnBeginDrag(pointer);                // handed over in the middle of a drag
        if (!IsDragged) return;
        var way = Canvas.ToLocal(Viewport, pointer.Position) - pointerStart;
        var wanted = positionStart + new Vector2(Horizontal ? way.X : 0, Vertical ? way.Y : 0);
        var back = Outside(wanted - position);
        MoveTo(Limit switch
        {
            ScrollLimit.Free => wanted,
            ScrollLimit.Clamped => wanted + back,
            _ => wanted + back - new Vector2(Stretched(back.X, Viewport.Width), Stretched(back.Y, Viewport.Height)),
        });
    }

    public virtual void OnEndDrag(PointerEvent pointer)
    {
        if (pointer.Button != 0) return;
        if (isPassingOn) Outer!.OnEndDrag(pointer);
        IsDragged = isPassingOn = false;
    }

    public virtual void OnScroll(PointerEvent pointer)
    {
        var steps = pointer.Scroll;
        var way = Vertical ? new Vector2(Horizontal ? -steps.X : 0, -steps.Y) : new Vector2(steps.Y - steps.X, 0);
        ReadPosition();
        var left = Within(glide + way * WheelStep);
        if (Vector2.Distance(left, glide) < 0.5f) FindOuter()?.OnScroll(pointer);        // at its end
        else (glide, velocity) = (left, default);
    }

    protected internal override void OnLateFrame()
    {
        if (Content is null || Content.Object.IsDestroyed) return;
        ReadPosition();
        float time = Stage.Clock.UnscaledDelta;
        if (IsDragged) Measure(time);
        else Glide(time);
        var size = Content.Size;
        if (position == former && size == formerSize) return;
        (former, formerSize) = (position, size);
        ValueChanged?.Invoke(NormalizedPosition);
    }

    protected internal override void OnDisabled()
    {
        StopMovement();
        IsDragged = isPassingOn = false;
    }

    private ScrollView? FindOuter() => Outer ??= Transform.Parent?.Object.GetInParents<ScrollView>();

    /// <summary>Whether a drag along an axis moves anything here.</summary>
    private bool Uses(int axis) => (axis == 0 ? Horizontal : Vertical) && Content.Size[axis] * Content.LocalScale[axis] > Viewport.Size[axis] + 0.5f;

    /// <summary>The speed that a throw will start with.</summary>
    private void Measure(float time)
    {
        if (time <= 0) return;
        velocity = HasInertia ? Vector2.Lerp(velocity, (position - former) / time, Math.Min(1, time * 10)) : default;
    }

    private void Glide(float time)
    {
        var to = position;
        if (glide != default)
        {
            var step = glide.Length() < 0.5f ? glide : glide * (1 - MathF.Exp(-16 * time));
            (to, glide) = (to + step, glide - step);
        }
        var back = Outside(default);
        for (int axis = 0; axis < 2; axis++)
        {
            if (Limit == ScrollLimit.Elastic && back[axis] != 0) SpringBack(ref to, back, axis, time);
            else if (HasInertia && velocity[axis] != 0)
            {
                velocity[axis] *= MathF.Pow(Deceleration, time);
                if (MathF.Abs(velocity[axis]) < Slowest) velocity[axis] = 0;
                to[axis] += velocity[axis] * time;
            }
            else velocity[axis] = 0;
        }
        if (Limit == ScrollLimit.Clamped)
        {
            var outside = Outside(to - position);
            to += outside;
            if (outside.X != 0) velocity.X = 0;
            if (outside.Y != 0) velocity.Y = 0;
        }
        if (to != position) MoveTo(to);
    }

    /// <summary>A damped spring, exact for any length of a frame.</summary>
    private void SpringBack(ref Vector2 to, Vector2 back, int axis, float time)
    {
        float omega = 2 / MathF.Max(Elasticity, 0.001f), decay = MathF.Exp(-omega * time);
        float away = -back[axis], push = velocity[axis] + omega * away;
        float left = (away + push * time) * decay;
        velocity[axis] = (velocity[axis] - omega * push * time) * decay;
        if (MathF.Abs(left) < 0.3f && MathF.Abs(velocity[axis]) < 20) left = velocity[axis] = 0;
        to[axis] += back[axis] + left;
    }

    private float Stretched(float beyond, float room) =>
        room <= 0 ? 0 : (1 - 1 / (MathF.Abs(beyond) * Stretch / room + 1)) * room * (beyond < 0 ? -1 : 1);

    /// <summary>Shortens a way so that it doesn't lead out of the content.</summary>
    private Vector2 Within(Vector2 way) => Limit == ScrollLimit.Free ? way : way + Outside(way);

    /// <summary>The way back to where the content fills the viewport, once it has moved by <paramref name="way"/>.</summary>
    private Vector2 Outside(Vector2 way)
    {
        var view = Viewport.Rect;
        var (low, size) = Covered();
        return new(Back(0, view.Left, view.Width, Horizontal), Back(1, view.Bottom, view.Height, Vertical));

        float Back(int axis, float start, float room, bool moves)
        {
            if (!moves) return 0;
            float from = low[axis] + way[axis], length = size[axis];
            if (length < room) (from, length) = (from - (room - length) * Content.Pivot[axis], room);      // smaller content rests where its pivot is
            return from > start ? start - from : from + length < start + room ? start + room - from - length : 0;
        }
    }

    /// <summary>Lower left corner and size of the content, in the viewport's own space.</summary>
    private (Vector2 Low, Vector2 Size) Covered()
    {
        var own = Content.Rect;
        var scale = new Vector2(Content.LocalScale.X, Content.LocalScale.Y);
        var at = Content.LocalPosition;
        return (new Vector2(at.X, at.Y) + (position - shown) + new Vector2(own.Left, own.Bottom) * scale, own.Size * scale);
    }

    /// <summary>Others may have moved the content since it was last placed here.</summary>
    private void ReadPosition()
    {
        if (Content.AnchoredPosition != shown) position = shown = Content.AnchoredPosition;
    }

    /// <summary>The content stands on whole pixels, so that all in it keeps its shape while it moves; its exact place is remembered.</summary>
    private void MoveTo(Vector2 to)
    {
        position = to;
        float pixels = Canvas.PixelsPerUnit;
        Content.AnchoredPosition = shown = new(MathF.Round(to.X * pixels) / pixels, MathF.Round(to.Y * pixels) / pixels);
    }

    private float Normalized(int axis)
    {
        ReadPosition();
        var (low, size) = Covered();
        var view = Viewport.Rect;
        float start = axis == 0 ? view.Left : view.Bottom, room = size[axis] - view.Size[axis];
        return room <= 0.01f ? start > low[axis] ? 1 : 0 : (start - low[axis]) / room;
    }

    private void SetNormalized(int axis, float value)
    {
        ReadPosition();
        var (low, size) = Covered();
        var view = Viewport.Rect;
        float start = axis == 0 ? view.Left : view.Bottom, room = size[axis] - view.Size[axis];
        if (room <= 0.01f) return;
        var to = position;
        to[axis] += start - value * room - low[axis];
        MoveTo(to);
    }
}
