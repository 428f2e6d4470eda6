using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>A square button that shows an item's image in a frame. Created by <see cref="PaperControls.Slot"/>.</summary>
public sealed class PaperSlot : Button
{
    /// <summary>How much higher a chosen slot is than the others in its row, in canvas units.</summary>
    private const float ChosenRise = 16;

    /// <summary>How far a slot moves up while hovered and down while pressed, in canvas units.</summary>
    private const float HoverRise = 4;

    private const float PressSeconds = 0.08f;
    private const float RiseSeconds = 0.15f;

    /// <summary>Rarity of the item, from 0 (normal) to 3 (legendary).</summary>
    public int Rarity { get; set; }

    /// <summary>
    /// Whether the rarity is shown as light behind the item instead of dots. Use this for dark images, such as archers' heads.
    /// </summary>
    public bool IsLit { get; init; }

    /// <summary>
    /// Whether the light behind the item fills the whole slot. Use this for beards, because the normal light would look like a white beard.
    /// </summary>
    public bool HasWideLight { get; set; }

    /// <summary>Whether this is the chosen slot of its row, which is raised above the others.</summary>
    public bool IsChosen { get; set; }

    /// <summary>Whether the player doesn't have the item yet. A lit slot then turns pale and hides the rarity.</summary>
    public bool IsLocked { get; set; }

    /// <summary>Parent for the slot's content. Moves up and down with the frame.</summary>
    public RectTransform Inside { get; internal set; } = null!;

    internal RectTransform Card { get; set; } = null!;

    internal RectTransform Lock { get; set; } = null!;

    protected override RectTransform FocusRect => Card;

    protected override void OnFrame()
    {
        Lock.Object.SetActive(IsLocked);
        float targetY = GetTargetY();
        float y = Card.AnchoredPosition.Y;
        if (y == targetY) return;
        float step = ChosenRise * Time.UnscaledDelta / (targetY < y ? PressSeconds : RiseSeconds);
        Card.AnchoredPosition = new(0, targetY < y ? MathF.Max(targetY, y - step) : MathF.Min(targetY, y + step));
    }

    private float GetTargetY()
    {
        if (IsChosen) return ChosenRise;
        return State switch { ControlState.Hover => HoverRise, ControlState.Pressed => -HoverRise, _ => 0 };
    }
}
