using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Keyboard and gamepad input for up to two players, mapped from physical buttons and axes to game actions.</summary>
public sealed class DeviceInput
{
    /// <summary>Device index for a single player. Combines the keyboard with the most recently used gamepad.</summary>
    public const int Any = 2;

    private readonly GamepadDevice[] devices = [new(GamepadType.Android, 0), new(GamepadType.Android, 1), new(GamepadType.Android, Any)];
    private bool isEnabled;

    public KeyState GetButtonState(int device, KeyAction action) => devices[device].GetButtonState(action);

    public float GetAxis(int device, AxisAction action) => devices[device].GetAxis(action);

    /// <summary>Enables or disables the input. While it is disabled, no button counts as pressed.</summary>
    public void SetEnabled(bool on)
    {
        isEnabled = on;
        if (on) return;
        foreach (var device in devices) device.Clear();
    }

    /// <summary>Sets the gamepad type of a device. The type of device 0 also applies to <see cref="Any"/>.</summary>
    public void ReplaceDevice(int index, GamepadType type)
    {
        devices[index] = new(type, index);
        if (index == 0) devices[Any] = new(type, Any);
    }

    public void Tick(float dt)
    {
        if (!isEnabled) return;
        bool isWriting = Stage.Current.Platform.IsTextInputActive; // the keys are needed for typing
        foreach (var device in devices)
        {
            if (isWriting) device.Clear();
            else device.Tick();
        }
    }
}
