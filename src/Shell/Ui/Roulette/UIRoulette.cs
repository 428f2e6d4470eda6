using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// A carousel: a row of equally spaced elements, one of which always snaps to the centre. The player can drag or fling the row, turn the
/// mouse wheel, use the keys or click an element at the side. Add the elements to <see cref="ScrollView.Content"/>, and then call
/// <see cref="RebuildElements"/>.
/// </summary>
public sealed class UIRoulette : ScrollView, IClickable
{
    /// <summary>Release speed, in canvas units per second, below which the row returns to the nearest element.</summary>
    private const float MinVelocity = 100;

    /// <summary>Release speed, in canvas units per second, below which the row only moves on to the next element.</summary>
    private const float FlingVelocity = 1000;

    /// <summary>Minimum initial speed of the snap animation after a fling, in canvas units per second.</summary>
    private const float MinMoveVelocity = 1500;

    /// <summary>Deceleration after a fling, in canvas units per second squared.</summary>
    private const float FlingDeceleration = 3000;

    /// <summary>Default duration of the snap animation, in seconds.</summary>
    private const float SettleSeconds = 0.3f;

    /// <summary>Maximum duration of the snap animation after a fling, in seconds.</summary>
    private const float MaxSettleSeconds = 0.8f;

    /// <summary>Time without wheel input after which a partial wheel step is discarded, in seconds.</summary>
    private const float WheelMemory = 0.3f;

    /// <summary>Fraction of a wheel step that may be missing due to rounding errors.</summary>
    private const float WheelTolerance = 0.01f;

    private readonly List<RectTransform> elements = [];

    /// <summary>The current snap animation, or null. Positions are in elements, times in seconds.</summary>
    private (float From, float To, float Length, float Passed)? movement;

    /// <summary>Wheel input that hasn't added up to a whole step yet, in steps.</summary>
    private float partialWheelStep;

    /// <summary>When the wheel was last turned, in seconds of real time.</summary>
    private double lastWheelTime;

    private UIRoulette(float step) => Step = step;

    /// <summary>Distance between the centres of two neighbouring elements, in canvas units.</summary>
    public float Step { get; }

    /// <summary>Whether the row repeats endlessly. Indices then continue beyond the last element and below 0.</summary>
    public bool IsEndless { get; init; }

    /// <summary>Index of the element that is closest to the centre.</summary>
    public int CurrentIndex => (int)MathF.Round(ScrollPosition);

    /// <summary>Raised with the element's index when the row starts to move to an element.</summary>
    public event Action<int>? SnapStarted;

    /// <summary>Raised with the element's index when the row has come to rest on an element.</summary>
    public event Action<int>? SnapEnded;

    /// <summary>Scroll position, in elements. At 0, the first element is in the centre.</summary>
    private float ScrollPosition
    {
        get => -Content.AnchoredPosition.X / Step;
        set => Content.AnchoredPosition = new(-value * Step, 0);
    }

    private int LastIndex => elements.Count - 1;

    /// <summary>Creates an empty carousel that fills its parent. Elements aren't clipped at its edges.</summary>
    /// <param name="parent">Parent of the carousel.</param>
    /// <param name="step">Distance between the centres of two neighbouring elements, in canvas units.</param>
    /// <param name="isEndless">Whether the row repeats endlessly.</param>
    public static UIRoulette Build(RectTransform parent, float step, bool isEndless = false)
    {
        var frame = new SceneObject("Roulette", parent);
        frame.Rect.Stretch();
        frame.Add<HitArea>();
        var content = new SceneObject("Content", frame.Rect).Rect;
        content.AnchorMin = new(0, 0);
        content.AnchorMax = new(0, 1);
        content.Pivot = new(0, 0.5f);
        return frame.Add(new UIRoulette(step) { Content = content, Vertical = false, IsEndless = isEndless, Limit = ScrollLimit.Free });
    }

    /// <summary>Updates the row after elements have been added, removed, shown or hidden.</summary>
    public void RebuildElements()
    {
        elements.Clear();
        elements.AddRange(Content.Children.Where(static child => child.Object.ActiveSelf).Cast<RectTransform>());
        Content.SizeDelta = new(Viewport.Width + Math.Max(0, LastIndex) * Step, 0);
        foreach (var element in elements) element.Anchor(0, 0.5f);
        if (!IsEndless) ScrollPosition = Math.Clamp(ScrollPosition, 0, Math.Max(0, LastIndex));
        UpdateElementOffsets();
    }

    /// <summary>Puts an element in the centre immediately, without raising events.</summary>
    public void SetElement(int index)
    {
        StopMovement();
        movement = null;
        ScrollPosition = ClampIndex(index);
        UpdateElementOffsets();
    }

    /// <summary>Scrolls smoothly until the given element is in the centre.</summary>
    /// <param name="index">Index of the element. In an endless row, any number is valid.</param>
    /// <param name="time">Duration in seconds.</param>
    public void ScrollToElement(int index, float time = SettleSeconds)
    {
        StopMovement();
        index = ClampIndex(index);
        movement = (ScrollPosition, index, MathF.Max(time, 0.001f), 0);
        SnapStarted?.Invoke(index);
    }

    /// <summary>Skips to the end of the current snap animation, if there is one.</summary>
    public void Settle()
    {
        if (movement is not { } current) return;
        SetElement((int)current.To);
        SnapEnded?.Invoke((int)current.To);
    }

    /// <summary>
    /// Scrolls to the element that contains a control. Called when the player selects the control with keys or a gamepad.
    /// </summary>
    public override void Reveal(RectTransform element, float margin = 0)
    {
        int index = elements.FindIndex(element.IsWithin);
        if (index >= 0) ScrollToElement(GetNearestIndex(index));
    }

    /// <summary>
    /// Stops the row at the element that is passing the centre if the player presses it. This press doesn't count as a click.
    /// </summary>
    public override void OnDragPossible(PointerEvent pointer)
    {
        base.OnDragPossible(pointer);
        if (pointer.Button != 0 || movement is not { } current || (int)current.To == CurrentIndex) return;
        if (FindUnder(pointer) != CurrentIndex) return;
        pointer.CanClick = false;
        ScrollToElement(CurrentIndex);
    }

    public override void OnBeginDrag(PointerEvent pointer)
    {
        base.OnBeginDrag(pointer);
        if (!IsDragged) return;
        movement = null;
        if (!IsEndless) Limit = ScrollLimit.Elastic; // only a drag can pull the row beyond its ends
        foreach (var element in elements) element.Object.Get<IRouletteElement>()?.BeginDrag();
    }

    public override void OnEndDrag(PointerEvent pointer)
    {
        bool wasDragged = IsDragged;
        base.OnEndDrag(pointer);
        if (!wasDragged) return;
        Limit = ScrollLimit.Free;
        Snap(-Velocity.X);
        foreach (var element in elements) element.Object.Get<IRouletteElement>()?.EndDrag();
    }

    /// <summary>
    /// Scrolls by whole elements when the player turns the wheel. The small steps of high-resolution wheels and touchpads are added up.
    /// </summary>
    public override void OnScroll(PointerEvent pointer)
    {
        float delta = pointer.Scroll.X - pointer.Scroll.Y;
        double now = Stage.Clock.UnscaledNow;
        if (now - lastWheelTime > WheelMemory || partialWheelStep * delta < 0) partialWheelStep = 0;
        partialWheelStep += delta;
        lastWheelTime = now;
        int steps = (int)(partialWheelStep + MathF.CopySign(WheelTolerance, partialWheelStep));
        if (steps == 0) return;
        partialWheelStep -= steps;
        ScrollToElement((int)MathF.Round(movement?.To ?? ScrollPosition) + steps);
    }

    /// <summary>
    /// Scrolls to the clicked element. Ignores the second click of a double click, because another element may be under the pointer by
    /// then.
    /// </summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button != 0 || pointer.ClickCount == 2) return;
        if (FindUnder(pointer) is not { } index || index == CurrentIndex) return;
        ClickSound.Play();
        ScrollToElement(index);
    }

    protected override void OnCreated()
    {
        ValueChanged += _ => UpdateElementOffsets();
        Viewport.SizeChanged += RebuildElements;
        RebuildElements();                                  // the window may have been resized before the row was first shown
    }

    protected override void OnLateFrame()
    {
        if (movement is { } current && !IsDragged) Advance(current);
        base.OnLateFrame();
    }

    /// <summary>
    /// Centres the nearest element if the row is hidden during a drag. The row would otherwise stay between two elements, because it isn't
    /// told about the end of that drag.
    /// </summary>
    protected override void OnDisabled()
    {
        bool wasDragged = IsDragged;
        base.OnDisabled();
        if (!wasDragged || IsBeingDestroyed) return;
        Limit = ScrollLimit.Free;
        SetElement(CurrentIndex);
    }

    private void Advance((float From, float To, float Length, float Passed) current)
    {
        current.Passed += Stage.Clock.UnscaledDelta;
        float remaining = 1 - Math.Min(1, current.Passed / current.Length);
        ScrollPosition = float.Lerp(current.To, current.From, remaining * remaining); // constant deceleration
        movement = current;

        if (remaining > 0) return;
        movement = null;
        SnapEnded?.Invoke((int)current.To);
    }

    /// <summary>Starts the snap animation after a drag, to the element where the row would come to rest on its own.</summary>
    /// <param name="velocity">Release velocity, in canvas units per second. Positive values lead to later elements.</param>
    private void Snap(float velocity)
    {
        float speed = MathF.Abs(velocity);
        float from = ScrollPosition;
        if (speed < MinVelocity)
        {
            ScrollToElement(CurrentIndex);
            return;
        }

        // A swipe always reaches the next element, even if the elements are so wide that the row would come to rest before it.
        float next = velocity > 0 ? MathF.Floor(from) + 1 : MathF.Ceiling(from) - 1;
        float restingPosition = speed < FlingVelocity ? next : MathF.Round(from + velocity * speed / (2 * FlingDeceleration * Step));
        float target = velocity > 0 ? MathF.Max(next, restingPosition) : MathF.Min(next, restingPosition);

        int index = ClampIndex((int)target);
        float seconds = 2 * (index - from) * Step / (MathF.Max(speed, MinMoveVelocity) * MathF.Sign(velocity));
        ScrollToElement(index, seconds > 0 ? MathF.Min(seconds, MaxSettleSeconds) : SettleSeconds);
    }

    private int? FindUnder(PointerEvent pointer)
    {
        int index = elements.FindIndex(element => IsUnder(pointer, element.Object.Get<IRouletteElement>()?.Card ?? element));
        return index < 0 ? null : GetNearestIndex(index);
    }

    private static bool IsUnder(PointerEvent pointer, RectTransform card) => card.Contains(Canvas.ToLocal(card, pointer.Position));

    private int ClampIndex(int index) => IsEndless ? index : Math.Clamp(index, 0, Math.Max(0, LastIndex));

    /// <summary>
    /// Converts an element's index to the equivalent index closest to the current scroll position. In an endless row, every element has
    /// several indices because the row repeats.
    /// </summary>
    private int GetNearestIndex(int index) => IsEndless ? index + elements.Count * (int)MathF.Round((ScrollPosition - index) / elements.Count) : index;

    private void UpdateElementOffsets()
    {
        float center = Viewport.Width / 2;
        for (int i = 0; i < elements.Count; i++)
        {
            int index = GetNearestIndex(i);
            elements[i].AnchoredPosition = new(center + index * Step, elements[i].AnchoredPosition.Y);
            elements[i].Object.Get<IRouletteElement>()?.SetOffset(index - ScrollPosition);
        }
    }
}
