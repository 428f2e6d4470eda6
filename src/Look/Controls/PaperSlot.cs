using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>A frame of card round a hole, for one thing that the player has or could have. Made by <see cref="PaperControls.Slot"/>.</summary>
public sealed class PaperSlot : Button
{
    private const float ChosenRise = 16, HoverRise = 4, PressSeconds = 0.08f, RiseSeconds = 0.15f;

    /// <summary>Normal to legendary, 0 to 3.</summary>
    public int Rarity { get; set; }

    /// <summary>The light of its rarity shines in the hole: for dark things, as all heads are.</summary>
    public bool IsLit { get; init; }

    /// <summary>The light fills the hole. Where heads stand high, to show what is in the face, the usual one would be a white beard.</summary>
    public bool HasWideLight { get; set; }

    /// <summary>The one of its row that the page is about: it lies higher than the others.</summary>
    public bool IsChosen { get; set; }

    /// <summary>The player doesn't have it yet. A lit slot is pale then, and doesn't tell the rarity.</summary>
    public bool IsLocked { get; set; }

    /// <summary>The hole. What is put into it moves with the card.</summary>
    public RectTransform Inside { get; internal set; } = null!;

    internal RectTransform Card { get; set; } = null!;

    internal RectTransform Lock { get; set; } = null!;

    protected override RectTransform Face => Card;

    protected override void OnFrame()
    {
        Lock.Object.SetActive(IsLocked);
        float goal = IsChosen ? ChosenRise : State switch { ControlState.Hover => HoverRise, ControlState.Pressed => -HoverRise, _ => 0 };
        float at = Card.AnchoredPosition.Y;
        if (at == goal) return;
        float step = ChosenRise * Time.UnscaledDelta / (goal < at ? PressSeconds : RiseSeconds);
        Card.AnchoredPosition = new(0, goal < at ? MathF.Max(goal, at - step) : MathF.Min(goal, at + step));
    }
}
