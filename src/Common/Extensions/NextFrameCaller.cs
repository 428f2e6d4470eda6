using Kelthorn.Engine;

namespace Morvek.Common;

public static class NextFrameCaller
{
    /// <summary>Calls an action on the next frame, unless the component is destroyed or its object is deactivated first.</summary>
    public static void CallNextFrame(this Component host, Action? action) => host.StartRoutine(Script.RunAfterFramesRoutine(1, () => action?.Invoke()));
}
