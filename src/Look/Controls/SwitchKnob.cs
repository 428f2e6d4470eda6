using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>Slides a switch's knob to its on or off position, whether the player or the game has changed the value.</summary>
internal sealed class SwitchKnob : Component
{
    private const float SlideSeconds = 0.15f;

    public required Toggle Toggle { get; init; }

    /// <summary>Position of the knob while the switch is off, in canvas units from the switch's left edge.</summary>
    public required float OffX { get; init; }

    /// <summary>Position of the knob while the switch is on, in canvas units from the switch's left edge.</summary>
    public required float OnX { get; init; }

    private float TargetX => Toggle.IsOn ? OnX : OffX;

    protected override void OnEnabled() => Object.Rect.AnchoredPosition = new(TargetX, 0);

    protected override void OnFrame()
    {
        float x = Object.Rect.AnchoredPosition.X;
        if (x == TargetX) return;
        float step = (OnX - OffX) * Time.UnscaledDelta / SlideSeconds;
        Object.Rect.AnchoredPosition = new(TargetX > x ? MathF.Min(TargetX, x + step) : MathF.Max(TargetX, x - step), 0);
    }
}
