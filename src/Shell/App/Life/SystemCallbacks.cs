using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Frames for those that are no components. Subscribe with + and - as usual; the first use makes the object that carries it.</summary>
[StepOrder(-200)]                                       // input is read before anybody acts on it
public sealed class SystemCallbacks : Script
{
    private static SystemCallbacks? instance;

    private Action<float>? frameUpdated;
    private Action? lateFrameUpdated;

    /// <summary>Each frame, with its length in seconds of game time.</summary>
    public static event Action<float> FrameUpdated
    {
        add => Carrier.frameUpdated += value;
        remove { if (instance.IsAlive()) instance.frameUpdated -= value; }
    }

    /// <summary>Each frame, after every object's own work.</summary>
    public static event Action LateFrameUpdated
    {
        add => Carrier.lateFrameUpdated += value;
        remove { if (instance.IsAlive()) instance.lateFrameUpdated -= value; }
    }

    private static SystemCallbacks Carrier => instance.Alive() ?? (instance = CreateInstance<SystemCallbacks>(isImmortal: true));

    protected override void OnFrame() => frameUpdated.Raise(Time.Delta);

    protected override void OnLateFrame() => lateFrameUpdated.Raise();
}
