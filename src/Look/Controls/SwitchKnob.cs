using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>Slides the knob of a switch to the side that matches the switch's value, no matter what has changed that value.</summary>
internal sealed class SwitchKnob : Component
{
    private const float SlideSeconds = 0.15f;

    public required Toggle Toggle { get; init; }

    /// <summary>Position of the knob while the switch is off, in canvas units from the switch's left edge.</summary>
    public required float Off { get; init; }

    /// <summary>Position of the knob while the switch is on, in canvas units from the switch's left edge.</summary>
    public required float On { get; init; }

    private float Goal => Toggle.IsOn ? On : Off;

    protected override void OnEnabled() => Object.Rect.AnchoredPosition = new(Goal, 0);

    protected override void OnFrame()
    {
        float at = Object.Rect.AnchoredPosition.X;
        if (at == Goal) return;
        float step = (On - Off) * Time.UnscaledDelta / SlideSeconds;
        Object.Rect.AnchoredPosition = new(Goal > at ? MathF.Min(Goal, at + step) : MathF.Max(Goal, at - step), 0);
    }
}
