namespace Kelthorn.Engine;

/// <summary>
/// Animation of a single value, started by a method of <see cref="Tweens"/>. Continues while its owner is inactive. The end callback isn't
/// called if the tween is stopped or its owner is destroyed.
/// </summary>
public sealed class Tween
{
    private readonly Action<float> apply;
    private readonly Func<float, float> ease;
    private readonly Action? onEnd;
    private readonly float duration;
    private readonly bool useRealTime;
    private float elapsedTime;

    internal Tween(EngineObject owner, object? key, float duration, Action<float> apply, Func<float, float>? ease, Action? onEnd, bool useRealTime)
    {
        (Owner, Key, this.duration, this.apply, this.ease, this.onEnd, this.useRealTime) = (owner, key, duration, apply, ease ?? Ease.Out, onEnd, useRealTime);
    }

    public bool IsRunning { get; private set; } = true;

    internal EngineObject Owner { get; }

    /// <summary>
    /// Identifies the animated property. Starting another tween with the same key replaces this one. If null, it is never replaced.
    /// </summary>
    internal object? Key { get; }

    /// <summary>Stops at the current value, without calling the end callback.</summary>
    public void Stop() => IsRunning = false;

    /// <summary>Skips to the final value and calls the end callback.</summary>
    public void Finish()
    {
        if (!IsRunning) return;
        IsRunning = false;
        apply(ease(1));
        onEnd?.Invoke();
    }

    internal void Advance(Clock clock)
    {
        if (Owner.IsDestroyed) Stop();
        if (!IsRunning) return;

        elapsedTime += useRealTime ? clock.UnscaledDelta : clock.Delta;
        if (elapsedTime >= duration) Finish();
        else apply(ease(elapsedTime / duration));
    }

    /// <summary>Stops at the current value because another tween has replaced this one, and calls the end callback.</summary>
    internal void EndReplaced()
    {
        IsRunning = false;
        onEnd?.Invoke();
    }
}
