namespace Kelthorn.App;

/// <summary>
/// Touch, keyboard and gamepad input for battles. Disabled outside battles, because the user interface reads its own input.
/// </summary>
public static class GameInputManager
{
    public static bool IsEnabled { get; private set; }

    public static TouchInput Touch { get; } = new();

    public static DeviceInput Device { get; } = new();

    public static void SetEnabled(bool on)
    {
        if (on != IsEnabled)
        {
            if (on) SystemCallbacks.FrameUpdated += Tick;
            else SystemCallbacks.FrameUpdated -= Tick;
        }
        IsEnabled = on;
        Touch.SetEnabled(on);
        Device.SetEnabled(on);
    }

    private static void Tick(float dt)
    {
        Touch.Tick(dt);
        Device.Tick(dt);
    }
}
