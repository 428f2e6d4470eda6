using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>
/// Animates the top surface of a button. It rises while the pointer is over the button, and sinks while the button is pressed or disabled.
/// </summary>
internal sealed class ButtonFace : Component
{
    /// <summary>Opacity of the text and icons on a disabled button.</summary>
    public const float DisabledAlpha = 0.43f;

    private const float PressSeconds = 0.08f;
    private const float RiseSeconds = 0.15f;

    public required Button Button { get; init; }

    public required ButtonEmphasis Emphasis { get; set; }

    public required float TextSize { get; init; }

    /// <summary>
    /// Whether pressing the button costs the player something. The confirm key presses such a button only while it is selected.
    /// </summary>
    public bool HasCost { get; set; }

    /// <summary>Labels and icons on the button. They are faded while the button is disabled.</summary>
    public List<Graphic> Contents { get; } = [];

    protected override void OnFrame()
    {
        var state = Button.State;
        foreach (var graphic in Contents) graphic.Alpha = state == ControlState.Off ? DisabledAlpha : 1;

        var rect = Object.Rect;
        float targetY = CardParts.GetStripHeight(state) - Style.StripHeight, y = rect.AnchoredPosition.Y;
        if (y == targetY) return;
        float step = Style.StripHeight * Time.UnscaledDelta / (targetY < y ? PressSeconds : RiseSeconds);
        rect.AnchoredPosition = new(0, targetY < y ? MathF.Max(targetY, y - step) : MathF.Min(targetY, y + step));
    }
}
