namespace Kelthorn.Ui;

/// <summary>What makes a tooltip go.</summary>
public enum TooltipCloseMode
{
    /// <summary>A click anywhere, which does nothing else.</summary>
    Blocker = 0,

    /// <summary>Only its time.</summary>
    Timer = 1,

    /// <summary>The next click or key, which also does what it does otherwise.</summary>
    NoTimer = 2,

    /// <summary>Only code.</summary>
    Permanent = 3,
    TimerOrClick = 4,
}
