using Kelthorn.Engine;

namespace Morvek.Common;

public static class NextFrameCaller
{
    /// <summary>Calls an action on the next frame, unless the component has been destroyed by then.</summary>
    public static void CallNextFrame(this Component host, Action? action) => host.StartRoutine(Script.RunAfterFramesRoutine(1, () => action?.Invoke()));
}
