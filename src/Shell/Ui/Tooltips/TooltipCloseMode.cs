namespace Kelthorn.Ui;

/// <summary>How a tooltip is closed.</summary>
public enum TooltipCloseMode
{
    /// <summary>Closes when the player clicks anywhere. The click has no other effect.</summary>
    Blocker = 0,

    /// <summary>Closes automatically after a set time, but not on a click.</summary>
    Timer = 1,

    /// <summary>Closes on the next click or key press, which also has its usual effect.</summary>
    NoTimer = 2,

    /// <summary>Stays until code closes the tooltip, for example when the page changes.</summary>
    Permanent = 3,

    /// <summary>Same as <see cref="NoTimer"/>. Despite the name, no timer is started.</summary>
    TimerOrClick = 4,
}
