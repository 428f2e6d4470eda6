using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>
/// An element of a <see cref="UIRoulette"/> whose card is largest in the middle; those at the sides stand smaller and closer together. Only the one in the middle can
/// be used. Its own rectangle is the place in the row; build the card below <see cref="Card"/>.
/// </summary>
public sealed class CarouselCard : UIScript, IRouletteElement
{
    /// <summary>How large a card is by its way from the middle, and how much nearer than its place in the row it stands, in its own widths.</summary>
    private static readonly float[] scales = [1, 0.84f, 0.7f, 0.6f, 0.52f, 0.45f], closer = [0, 0, 0.213f, 0.5f, 0.9f, 1.37f];

    private const float Focused = 0.9f;

    private readonly CanvasGroup group = new();

    /// <summary>It has come into the middle or has left it.</summary>
    public event Action<bool>? FocusChanged;

    public required RectTransform Card { get; init; }

    /// <summary>What is too small to be read on the outermost cards. It fades on the way there.</summary>
    public IReadOnlyList<Graphic> SmallPrint { get; init; } = [];

    public bool IsFocused { get; private set; }

    public void SetOffset(float offset)
    {
        float far = MathF.Abs(offset);
        Card.LocalScale = new(new System.Numerics.Vector2(At(scales, far)), 1);
        Card.AnchoredPosition = new(-MathF.Sign(offset) * At(closer, far) * Card.Width, Card.AnchoredPosition.Y);
        foreach (var print in SmallPrint) print.Alpha = (2 - far).Saturate();
        bool isFocused = 1 - far >= Focused;
        group.BlocksPointer = isFocused;
        if (isFocused == IsFocused) return;
        IsFocused = isFocused;
        FocusChanged?.Invoke(isFocused);
    }

    protected override void OnCreated() => Card.Object.Add(group);

    private static float At(float[] values, float place)
    {
        int i = Math.Min((int)place, values.Length - 2);
        return float.Lerp(values[i], values[i + 1], MathF.Min(1, place - i));
    }
}
