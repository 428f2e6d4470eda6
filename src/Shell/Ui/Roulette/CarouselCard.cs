using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// A card in a <see cref="UIRoulette"/> (carousel) that is largest in the centre. Cards at the sides are smaller and closer together, and
/// don't react to the pointer. Add the card's contents to <see cref="Card"/>. This component's own rectangle only marks the card's position
/// in the row.
/// </summary>
public sealed class CarouselCard : UIScript, IRouletteElement
{
    /// <summary>Scale of a card by its distance from the centre. Index 0 is the card in the centre, 1 the next one, and so on.</summary>
    private static readonly float[] scales = [1, 0.84f, 0.7f, 0.6f, 0.52f, 0.45f];

    /// <summary>How far a card is shifted towards the centre, in card widths. Indexed by distance, like <see cref="scales"/>.</summary>
    private static readonly float[] centerShifts = [0, 0, 0.213f, 0.5f, 0.9f, 1.37f];

    /// <summary>How close to the centre a card must be to count as focused. 1 is exactly in the centre, and 0 is one card away.</summary>
    private const float MinFocus = 0.9f;

    private readonly CanvasGroup group = new();

    /// <summary>Raised with true when the card reaches the centre, and with false when it leaves the centre.</summary>
    public event Action<bool>? FocusChanged;

    public required RectTransform Card { get; init; }

    /// <summary>
    /// Graphics that are too small to read on cards away from the centre. They fade out between one and two cards from the centre.
    /// </summary>
    public IReadOnlyList<Graphic> SmallPrint { get; init; } = [];

    public bool IsFocused { get; private set; }

    public void SetOffset(float offset)
    {
        float distance = MathF.Abs(offset);
        Card.LocalScale = new(new System.Numerics.Vector2(Interpolate(scales, distance)), 1);
        Card.AnchoredPosition = new(-MathF.Sign(offset) * Interpolate(centerShifts, distance) * Card.Width, Card.AnchoredPosition.Y);
        foreach (var print in SmallPrint) print.Alpha = (2 - distance).Saturate();

        bool isFocused = 1 - distance >= MinFocus;
        group.BlocksPointer = isFocused;
        if (isFocused == IsFocused) return;
        IsFocused = isFocused;
        FocusChanged?.Invoke(isFocused);
    }

    protected override void OnCreated() => Card.Object.Add(group);

    /// <summary>Returns the value at a fractional index, linearly interpolated between the neighbouring values.</summary>
    private static float Interpolate(float[] values, float index)
    {
        int i = Math.Min((int)index, values.Length - 2);
        return float.Lerp(values[i], values[i + 1], MathF.Min(1, index - i));
    }
}
