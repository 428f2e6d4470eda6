using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>A value between two others, set by dragging along its rectangle. Its parts follow by their anchors.</summary>
public class Slider : Selectable, IDraggable
{
    private float value, min, max = 1;

    public event Action<float>? ValueChanged;

    public float Min { get => min; set { min = value; Value = this.value; Place(); } }

    public float Max { get => max; set { max = value; Value = this.value; Place(); } }

    public bool WholeNumbers { get; set; }

    /// <summary>Grows upwards instead of to the right.</summary>
    public bool IsVertical { get; set; }

    /// <summary>Reaches from the start to the value.</summary>
    public RectTransform? Fill { get; set { field = value; Place(); } }

    /// <summary>Stands at the value.</summary>
    public RectTransform? Handle { get; set { field = value; Place(); } }

    public float Value
    {
        get => value;
        set => Set(value, tell: true);
    }

    /// <summary>Where the value lies between the ends, 0 to 1.</summary>
    public float Part
    {
        get => max == min ? 0 : (value - min) / (max - min);
        set => Value = min + Math.Clamp(value, 0, 1) * (max - min);
    }

    /// <summary>Shows a value without telling anybody that it has changed.</summary>
    public void SetQuietly(float value) => Set(value, tell: false);

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (IsPressed) Follow(pointer);
    }

    public void OnDragPossible(PointerEvent pointer) => pointer.HasThreshold = false;

    public void OnDrag(PointerEvent pointer)
    {
        if (IsPressed) Follow(pointer);
    }

    public override void OnMove(Vector2 direction)
    {
        float along = IsVertical ? direction.Y : direction.X;
        if (along == 0) base.OnMove(direction);
        else Value += along * (WholeNumbers ? 1 : (max - min) / 10);
    }

    private void Follow(PointerEvent pointer)
    {
        var (at, own) = (Canvas.ToLocal(Rect, pointer.Position), Rect.Rect);
        Part = IsVertical ? (at.Y - own.Bottom) / own.Height : (at.X - own.Left) / own.Width;
    }

    private void Set(float wanted, bool tell)
    {
        wanted = Math.Clamp(WholeNumbers ? MathF.Round(wanted) : wanted, min, MathF.Max(min, max));
        if (wanted == value) return;
        value = wanted;
        Place();
        if (tell) ValueChanged?.Invoke(value);
    }

    private void Place()
    {
        if (Fill is not null) Fill.AnchorMax = IsVertical ? new(Fill.AnchorMax.X, Part) : new(Part, Fill.AnchorMax.Y);
        if (Handle is null) return;
        Handle.AnchorMin = IsVertical ? new(Handle.AnchorMin.X, Part) : new(Part, Handle.AnchorMin.Y);
        Handle.AnchorMax = IsVertical ? new(Handle.AnchorMax.X, Part) : new(Part, Handle.AnchorMax.Y);
    }
}
