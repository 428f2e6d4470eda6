namespace Kelthorn.App;

/// <summary>What players do to the world, as opposed to the user interface. A round switches it on; else it costs nothing.</summary>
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
