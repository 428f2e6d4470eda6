using Kelthorn.Engine;

namespace Kelthorn.Look;

/// <summary>Moves the face of a button: it lies on its strip, rises under the pointer and goes down when it is pressed.</summary>
internal sealed class ButtonFace : Component
{
    /// <summary>Of what is written on a button that is off.</summary>
    public const float OffAlpha = 0.43f;

    private const float PressSeconds = 0.08f, RiseSeconds = 0.15f;

    public required Button Button { get; init; }

    public required ButtonEmphasis Loudness { get; set; }

    public required float TextSize { get; init; }

    /// <summary>Pressing it spends something.</summary>
    public bool Costs { get; set; }

    /// <summary>What is written on it, faint while the button is off.</summary>
    public List<Graphic> Contents { get; } = [];

    protected override void OnFrame()
    {
        var state = Button.State;
        foreach (var graphic in Contents) graphic.Alpha = state == ControlState.Off ? OffAlpha : 1;

        var rect = Object.Rect;
        float goal = CardParts.Show(state) - Style.Strip, at = rect.AnchoredPosition.Y;
        if (at == goal) return;
        float step = Style.Strip * Time.UnscaledDelta / (goal < at ? PressSeconds : RiseSeconds);
        rect.AnchoredPosition = new(0, goal < at ? MathF.Max(goal, at - step) : MathF.Min(goal, at + step));
    }
}
