using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Keyboards and game pads of two players, read by what their buttons are for.</summary>
public sealed class DeviceInput
{
    /// <summary>What somebody holds who plays alone: the keyboard, and whichever pad he has pressed last.</summary>
    public const int Any = 2;

    private readonly GamepadDevice[] devices = [new(GamepadType.Android, 0), new(GamepadType.Android, 1), new(GamepadType.Android, Any)];
    private bool isEnabled;

    public KeyState GetButtonState(int device, KeyAction action) => devices[device].GetButtonState(action);

    public float GetAxis(int device, AxisAction action) => devices[device].GetAxis(action);

    /// <summary>Off, nothing is held.</summary>
    public void SetEnabled(bool on)
    {
        isEnabled = on;
        if (on) return;
        foreach (var device in devices) device.Clear();
    }

    public void ReplaceDevice(int index, GamepadType type)
    {
        devices[index] = new(type, index);
        if (index == 0) devices[Any] = new(type, Any);
    }

    public void Tick(float dt)
    {
        if (!isEnabled) return;
        bool isWriting = Stage.Current.Platform.IsWriting;      // the keys belong to a text
        foreach (var device in devices)
        {
            if (isWriting) device.Clear();
            else device.Tick();
        }
    }
}
