using Kelthorn.Engine;

namespace Kelthorn.Ui;

/// <summary>
/// A row of equal elements of which one always comes to rest in the middle. It is thrown, dragged, turned with the wheel or moved by keys; a click on an element at
/// the side fetches it. Put the elements into its <see cref="ScrollView.Content"/>, then call <see cref="RebuildElements"/>.
/// </summary>
public sealed class UIRoulette : ScrollView, IClickable
{
    /// <summary>Units a second: what is slower than the first settles on the nearest element, what is slower than the second goes on to the next, at least as fast as the third.</summary>
    private const float MinVelocity = 100, StartVelocity = 1000, MoveVelocity = 1500;

    /// <summary>Units by a second twice.</summary>
    private const float Braking = 3000;

    private const float SettleSeconds = 0.3f, LongestSeconds = 0.8f;

    /// <summary>Seconds after which a part of a wheel's step is forgotten, and what may be missing from a whole one.</summary>
    private const float WheelMemory = 0.3f, WheelSlack = 0.01f;

    private readonly List<RectTransform> elements = [];
    private (float From, float To, float Length, float Passed)? way;
    private float wheel;
    private double lastWheel;

    private UIRoulette(float step) => Step = step;

    /// <summary>From the middle of one element to that of the next.</summary>
    public float Step { get; }

    /// <summary>After the last element comes the first one again. Indices then go on counting, also below 0.</summary>
    public bool IsEndless { get; init; }

    /// <summary>Which element is in the middle, or nearest to it.</summary>
    public int CurrentIndex => (int)MathF.Round(Place);

    /// <summary>It begins to come to rest on an element.</summary>
    public event Action<int>? SnapStarted;

    /// <summary>It rests.</summary>
    public event Action<int>? SnapEnded;

    /// <summary>What is in the middle, counted in elements.</summary>
    private float Place
    {
        get => -Content.AnchoredPosition.X / Step;
        set => Content.AnchoredPosition = new(-value * Step, 0);
    }

    private int Last => elements.Count - 1;

    /// <summary>Fills its parent. Nothing is cut off at its edges.</summary>
    public static UIRoulette Build(RectTransform parent, float step, bool isEndless = false)
    {
        var frame = new SceneObject("Roulette", parent);
        frame.Rect.Stretch();
        frame.Add<HitArea>();
        var content = new SceneObject("Content", frame.Rect).Rect;
        (content.AnchorMin, content.AnchorMax, content.Pivot) = (new(0, 0), new(0, 1), new(0, 0.5f));
        return frame.Add(new UIRoulette(step) { Content = content, Vertical = false, IsEndless = isEndless, Limit = ScrollLimit.Free });
    }

    /// <summary>Elements have been added or have gone.</summary>
    public void RebuildElements()
    {
        elements.Clear();
        elements.AddRange(Content.Children.Where(static child => child.Object.ActiveSelf).Cast<RectTransform>());
        Content.SizeDelta = new(Viewport.Width + Math.Max(0, Last) * Step, 0);
        foreach (var element in elements) element.Anchor(0, 0.5f);
        if (!IsEndless) Place = Math.Clamp(Place, 0, Math.Max(0, Last));
        UpdateElementOffsets();
    }

    /// <summary>At once.</summary>
    public void SetElement(int index)
    {
        StopMovement();
        way = null;
        Place = Within(index);
        UpdateElementOffsets();
    }

    public void ScrollToElement(int index, float time = SettleSeconds)
    {
        StopMovement();
        index = Within(index);
        way = (Place, index, MathF.Max(time, 0.001f), 0);
        SnapStarted?.Invoke(index);
    }

    /// <summary>Stands at once where it is on its way to.</summary>
    public void Settle()
    {
        if (way is not { } going) return;
        SetElement((int)going.To);
        SnapEnded?.Invoke((int)going.To);
    }

    /// <summary>Keys have selected something on an element.</summary>
    public override void Reveal(RectTransform element, float margin = 0)
    {
        int index = elements.FindIndex(element.IsBelow);
        if (index >= 0) ScrollToElement(Nearest(index));
    }

    /// <summary>Who presses an element that rolls through the middle stops it there, and doesn't also press what is on it.</summary>
    public override void OnDragPossible(PointerEvent pointer)
    {
        base.OnDragPossible(pointer);
        if (pointer.Button != 0 || way is not { } going || (int)going.To == CurrentIndex || FindUnder(pointer) != CurrentIndex) return;
        pointer.CanClick = false;
        ScrollToElement(CurrentIndex);
    }

    public override void OnBeginDrag(PointerEvent pointer)
    {
        base.OnBeginDrag(pointer);
        if (!IsDragged) return;
        way = null;
        if (!IsEndless) Limit = ScrollLimit.Elastic;        // only a finger can pull it beyond its end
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

    /// <summary>Fine wheels and touchpads report a step in many small parts.</summary>
    public override void OnScroll(PointerEvent pointer)
    {
        float part = pointer.Scroll.X - pointer.Scroll.Y;
        double now = Stage.Clock.UnscaledNow;
        if (now - lastWheel > WheelMemory || wheel * part < 0) wheel = 0;
        (wheel, lastWheel) = (wheel + part, now);
        int steps = (int)(wheel + MathF.CopySign(WheelSlack, wheel));
        if (steps == 0) return;
        wheel -= steps;
        ScrollToElement((int)MathF.Round(way?.To ?? Place) + steps);
    }

    /// <summary>The second half of a double click isn't meant for the element that comes under the pointer meanwhile.</summary>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (pointer.Button != 0 || pointer.ClickCount == 2 || FindUnder(pointer) is not { } index || index == CurrentIndex) return;
        ClickSound.Play();
        ScrollToElement(index);
    }

    protected override void OnCreated()
    {
        ValueChanged += _ => UpdateElementOffsets();
        Viewport.SizeChanged += RebuildElements;
    }

    protected override void OnLateFrame()
    {
        if (way is { } going && !IsDragged) Advance(going);
        base.OnLateFrame();
    }

    private void Advance((float From, float To, float Length, float Passed) going)
    {
        going.Passed += Stage.Clock.UnscaledDelta;
        float left = 1 - Math.Min(1, going.Passed / going.Length);
        Place = float.Lerp(going.To, going.From, left * left);                // an even braking
        way = going;
        if (left > 0) return;
        way = null;
        SnapEnded?.Invoke((int)going.To);
    }

    /// <summary>Lets it roll to the element where it would stop by itself, so that it stops just there.</summary>
    /// <param name="velocity">Units a second, to the right of the row above 0.</param>
    private void Snap(float velocity)
    {
        float speed = MathF.Abs(velocity), from = Place;
        if (speed < MinVelocity)
        {
            ScrollToElement(CurrentIndex);
            return;
        }
        float goal = speed < StartVelocity
            ? velocity > 0 ? MathF.Floor(from) + 1 : MathF.Ceiling(from) - 1
            : MathF.Round(from + velocity * speed / (2 * Braking * Step));
        int index = Within((int)goal);
        float seconds = 2 * (index - from) * Step / (MathF.Max(speed, MoveVelocity) * MathF.Sign(velocity));
        ScrollToElement(index, seconds > 0 ? MathF.Min(seconds, LongestSeconds) : SettleSeconds);
    }

    private int? FindUnder(PointerEvent pointer)
    {
        int index = elements.FindIndex(element => IsUnder(pointer, element.Object.Get<IRouletteElement>()?.Card ?? element));
        return index < 0 ? null : Nearest(index);
    }

    private static bool IsUnder(PointerEvent pointer, RectTransform card) => card.Contains(Canvas.ToLocal(card, pointer.Position));

    private int Within(int index) => IsEndless ? index : Math.Clamp(index, 0, Math.Max(0, Last));

    /// <summary>In an endless row the nearest of all the places where an element appears.</summary>
    private int Nearest(int index) => IsEndless ? index + elements.Count * (int)MathF.Round((Place - index) / elements.Count) : index;

    private void UpdateElementOffsets()
    {
        float middle = Viewport.Width / 2;
        for (int i = 0; i < elements.Count; i++)
        {
            int place = Nearest(i);
            elements[i].AnchoredPosition = new(middle + place * Step, elements[i].AnchoredPosition.Y);
            elements[i].Object.Get<IRouletteElement>()?.SetOffset(place - Place);
        }
    }
}
