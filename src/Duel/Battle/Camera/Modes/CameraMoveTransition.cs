using System.Collections;
using System.Numerics;
using Kelthorn.Engine;
using Morvek.Common;
using Morvek.Common.Async;

namespace Kelthorn.Battle;

/// <summary>Moves the camera to a point and zooms in fully, slowing down towards the end.</summary>
internal sealed class CameraMoveTransition : CameraMode
{
    private readonly TaskInfo task;
    private Action? finalCallback;

    /// <param name="target">Centre of the view at the end of the move.</param>
    /// <param name="transitional">Called every frame during the move until it returns true.</param>
    /// <param name="final">Called when the camera has arrived.</param>
    public CameraMoveTransition(Vector2 target, Func<bool>? transitional, Action? final)
    {
        finalCallback = final;
        task = Tasks.StartAsync(Move(target, transitional));
    }

    /// <summary>
    /// Whether the arrival callback is still pending. The move mustn't be interrupted until then, or the next turn would never begin.
    /// </summary>
    public bool IsAwaited => finalCallback is not null;

    public override void Dispose() => task.Stop();

    private IEnumerator Move(Vector2 target, Func<bool>? transitional)
    {
        var startPosition = Rig.Position;
        float startZoom = Rig.ZoomFactor;
        float firstSpeed = 0.1f * Vector2.Distance(startPosition, target) + 3; // progress per second; 1 is the whole move
        float lastSpeed = 0.05f * firstSpeed;
        float speed = firstSpeed;
        bool isTransitionalDone = transitional is null;
        yield return null;

        float progress = 0;
        while (progress < 1)
        {
            progress = (progress + speed * Time.Delta).Saturate();
            speed = float.Lerp(firstSpeed, lastSpeed, progress);
            Rig.SetZoomAndPosition(Vector2.Lerp(startPosition, target, progress), float.Lerp(startZoom, 1, progress));
            isTransitionalDone = isTransitionalDone || transitional!();
            yield return null;
        }

        var callback = finalCallback;
        finalCallback = null;
        callback?.Invoke();
        if (task.IsAlive) Behavior.StopIfUnlocked();        // the callback may have started another mode
    }
}
