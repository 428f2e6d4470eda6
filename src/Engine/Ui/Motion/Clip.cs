using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Reusable animation of a panel, icon or popup, played by an <see cref="Animator"/>. It consists of parts, each with its own start time
/// and duration. A part without a start value begins at the property's current value.
/// </summary>
public sealed class Clip
{
    private readonly List<Part> parts = [];
    private readonly List<(float At, Action Call)> calls = [];

    /// <summary>Index in <see cref="calls"/> of the next callback to run.</summary>
    private int nextCall;

    /// <summary>Whether the clip repeats until another clip replaces it.</summary>
    public bool Loops { get; init; }

    /// <summary>Total duration in seconds.</summary>
    public float Length { get; private set; }

    /// <summary>Adds a custom part to the animation.</summary>
    /// <param name="at">Start time within the clip, in seconds.</param>
    /// <param name="seconds">Duration of the part.</param>
    /// <param name="apply">Called every frame with the eased progress, which starts at 0 and ends at 1.</param>
    /// <param name="ease">Easing function. Defaults to <see cref="Ease.Out"/>.</param>
    /// <param name="onStart">Called when the part starts, for example to read the start value.</param>
    public Clip Add(float at, float seconds, Action<float> apply, Func<float, float>? ease = null, Action? onStart = null)
    {
        parts.Add(new(at, seconds, apply, ease ?? Ease.Out, onStart));
        Length = MathF.Max(Length, at + seconds);
        return this;
    }

    public Clip Move(RectTransform rect, Vector2 to, float seconds, Vector2? from = null, float at = 0, Func<float, float>? ease = null) =>
        Animate(() => rect.AnchoredPosition, v => rect.AnchoredPosition = v, Vector2.Lerp, to, seconds, from, at, ease);

    public Clip Scale(Transform transform, float to, float seconds, float? from = null, float at = 0, Func<float, float>? ease = null) =>
        Animate(() => transform.LocalScale.X, v => transform.LocalScale = new(v, v, 1), float.Lerp, to, seconds, from, at, ease);

    /// <summary>Adds a rotation around the z axis. Angles are in degrees.</summary>
    public Clip Turn(Transform transform, float to, float seconds, float? from = null, float at = 0, Func<float, float>? ease = null) =>
        Animate(() => transform.LocalAngle, v => transform.LocalAngle = v, float.Lerp, to, seconds, from, at, ease);

    public Clip Fade(CanvasGroup group, float to, float seconds, float? from = null, float at = 0, Func<float, float>? ease = null) =>
        Animate(() => group.Alpha, v => group.Alpha = v, float.Lerp, to, seconds, from, at, ease);

    public Clip Fade(Graphic graphic, float to, float seconds, float? from = null, float at = 0, Func<float, float>? ease = null) =>
        Animate(() => graphic.Alpha, v => graphic.Alpha = v, float.Lerp, to, seconds, from, at, ease);

    /// <summary>
    /// Adds a callback that runs at a given time within the clip, in seconds. The callback also runs if the clip is skipped to its end, but
    /// not if another clip replaces this one first.
    /// </summary>
    public Clip Call(float at, Action call)
    {
        calls.Add((at, call));
        calls.Sort((a, b) => a.At.CompareTo(b.At));
        Length = MathF.Max(Length, at);
        return this;
    }

    internal void Restart()
    {
        nextCall = 0;
        foreach (var part in parts) part.HasBegun = false;

        foreach (var part in parts)
        {
            // Parts with a fixed start value show this value from the beginning, even if they start later.
            if (part.OnStart is null) part.Apply(0);
        }

        Show(0);
    }

    /// <summary>Applies the animation at a given time within the clip, in seconds, and runs all callbacks that are due.</summary>
    internal void Show(float time)
    {
        foreach (var part in parts)
        {
            if (time < part.At) continue;
            if (!part.HasBegun) part.OnStart?.Invoke();
            part.HasBegun = true;
            part.Apply(part.Ease(part.Seconds <= 0 ? 1 : Math.Min(1, (time - part.At) / part.Seconds)));
        }

        while (nextCall < calls.Count && calls[nextCall].At <= time) calls[nextCall++].Call();
    }

    private Clip Animate<T>(
        Func<T> get, Action<T> set, Func<T, T, float, T> interpolate, T to, float seconds, T? from, float at, Func<float, float>? ease) where T : struct
    {
        var start = from ?? default;
        return Add(at, seconds, t => set(interpolate(start, to, t)), ease, from is null ? () => start = get() : null);
    }

    private sealed record Part(float At, float Seconds, Action<float> Apply, Func<float, float> Ease, Action? OnStart)
    {
        public bool HasBegun { get; set; }
    }
}
