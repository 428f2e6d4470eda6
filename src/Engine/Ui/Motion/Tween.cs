namespace Kelthorn.Engine;

/// <summary>
/// A value on its way to another one; see <see cref="Tweens"/> for the usual ones. It goes on while its owner is inactive, and ends without a word
/// when the owner is destroyed. In every other case its end is reported.
/// </summary>
public sealed class Tween
{
    private readonly Action<float> apply;
    private readonly Func<float, float> ease;
    private readonly Action? onEnd;
    private readonly float length;
    private readonly bool isReal;
    private float passed;

    internal Tween(EngineObject owner, object? key, float length, Action<float> apply, Func<float, float>? ease, Action? onEnd, bool isReal)
    {
        (Owner, Key, this.length, this.apply, this.ease, this.onEnd, this.isReal) = (owner, key, length, apply, ease ?? Ease.Out, onEnd, isReal);
    }

    public bool IsRunning { get; private set; } = true;

    internal EngineObject Owner { get; }

    /// <summary>What is being changed: a newer tween of the same takes over.</summary>
    internal object? Key { get; }

    /// <summary>Stays where it is and reports nothing.</summary>
    public void Stop() => IsRunning = false;

    /// <summary>Jumps to its end and reports it.</summary>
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
        passed += isReal ? clock.UnscaledDelta : clock.Delta;
        if (passed >= length) Finish();
        else apply(ease(passed / length));
    }

    /// <summary>Another tween moves the same thing from here on: it stays where it is, and reports its end.</summary>
    internal void GiveWay()
    {
        IsRunning = false;
        onEnd?.Invoke();
    }
}
