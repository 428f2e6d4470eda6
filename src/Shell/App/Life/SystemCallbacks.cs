using Kelthorn.Engine;
using Morvek.Common;

namespace Kelthorn.App;

/// <summary>Frame events for classes that aren't components. The first subscription creates the component that raises them.</summary>
[StepOrder(-200)]                                           // input is read here, before other components use it
public sealed class SystemCallbacks : Script
{
    private static SystemCallbacks? instance;

    private Action<float>? frameUpdated;
    private Action? lateFrameUpdated;

    /// <summary>Raised every frame, with the time since the previous frame in seconds of game time.</summary>
    public static event Action<float> FrameUpdated
    {
        add => Instance.frameUpdated += value;
        remove { if (instance.IsAlive()) instance.frameUpdated -= value; }
    }

    /// <summary>Raised every frame after all components have been updated.</summary>
    public static event Action LateFrameUpdated
    {
        add => Instance.lateFrameUpdated += value;
        remove { if (instance.IsAlive()) instance.lateFrameUpdated -= value; }
    }

    /// <summary>The component that raises the events, created on first use.</summary>
    private static SystemCallbacks Instance => instance.Alive() ?? (instance = CreateInstance<SystemCallbacks>(isImmortal: true));

    protected override void OnFrame() => frameUpdated.Raise(Time.Delta);

    protected override void OnLateFrame() => lateFrameUpdated.Raise();
}
