using System.Collections;
using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Battle;

/// <summary>Glides to a place and to the closest view, fast at first.</summary>
internal sealed class CameraMoveTransition : CameraMode
{
    private readonly TaskInfo task;
    private Action? final;

    /// <param name="target">The middle of the view at the end.</param>
    /// <param name="transitional">Asked in each frame until it is true.</param>
    /// <param name="final">Called on arrival.</param>
    public CameraMoveTransition(Vector2 target, Func<bool>? transitional, Action? final)
    {
        this.final = final;
        task = Tasks.StartAsync(Move(target, transitional));
    }

    /// <summary>Somebody waits for its arrival: the turn, which would never begin without it.</summary>
    public bool IsAwaited => final is not null;

    public override void Dispose() => task.Stop();

    private IEnumerator Move(Vector2 target, Func<bool>? transitional)
    {
        var (from, zoom) = (Rig.Position, Rig.ZoomFactor);
        float firstSpeed = 0.1f * Vector2.Distance(from, target) + 3, lastSpeed = 0.05f * firstSpeed, speed = firstSpeed;
        bool isShown = transitional is null;
        yield return null;
        for (float time = 0; time < 1;)
        {
            time += speed * Time.Delta;
            float part = time.Saturate();
            speed = float.Lerp(firstSpeed, lastSpeed, part);
            Rig.SetZoomAndPosition(Vector2.Lerp(from, target, part), float.Lerp(zoom, 1, part));
            isShown = isShown || transitional!();
            yield return null;
        }
        var arrived = final;
        final = null;
        arrived?.Invoke();
        if (task.IsAlive) Behavior.StopIfUnlocked();                // the call may have started another mode
    }
}
