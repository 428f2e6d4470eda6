using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// A small movement of a panel, an icon or a popup, made of parts that begin and end at their own times. Written once, played by an <see cref="Animator"/>
/// as often as needed. A part without a start value begins where the thing is at that moment.
/// </summary>
public sealed class Clip
{
    private readonly List<Part> parts = [];
    private readonly List<(float At, Action Call)> calls = [];
    private int nextCall;

    /// <summary>Starts again at its end until another clip takes over. It reports its end when it begins, so nobody waits for it.</summary>
    public bool Loops { get; init; }

    /// <summary>Seconds.</summary>
    public float Length { get; private set; }

    /// <param name="apply">Gets the way done, 0 to 1.</param>
    /// <param name="begin">Called when the part begins, to see where things are.</param>
    public Clip Add(float at, float seconds, Action<float> apply, Func<float, float>? ease = null, Action? begin = null)
    {
        parts.Add(new(at, seconds, apply, ease ?? Ease.Out, begin));
        Length = MathF.Max(Length, at + seconds);
        return this;
    }

    public Clip Move(RectTransform rect, Vector2 to, float seconds, Vector2? from = null, float at = 0, Func<float, float>? ease = null) =>
        Change(() => rect.AnchoredPosition, v => rect.AnchoredPosition = v, Vector2.Lerp, to, seconds, from, at, ease);

    public Clip Scale(Transform transform, float to, float seconds, float? from = null, float at = 0, Func<float, float>? ease = null) =>
        Change(() => transform.LocalScale.X, v => transform.LocalScale = new(v, v, 1), float.Lerp, to, seconds, from, at, ease);

    /// <summary>Degrees about the z axis.</summary>
    public Clip Turn(Transform transform, float to, float seconds, float? from = null, float at = 0, Func<float, float>? ease = null) =>
        Change(() => transform.LocalAngle, v => transform.LocalAngle = v, float.Lerp, to, seconds, from, at, ease);

    public Clip Fade(CanvasGroup group, float to, float seconds, float? from = null, float at = 0, Func<float, float>? ease = null) =>
        Change(() => group.Alpha, v => group.Alpha = v, float.Lerp, to, seconds, from, at, ease);

    public Clip Fade(Graphic graphic, float to, float seconds, float? from = null, float at = 0, Func<float, float>? ease = null) =>
        Change(() => graphic.Alpha, v => graphic.Alpha = v, float.Lerp, to, seconds, from, at, ease);

    /// <summary>Does something at a moment of the clip; also when the clip is cut short.</summary>
    public Clip Call(float at, Action call)
    {
        calls.Add((at, call));
        calls.Sort((a, b) => a.At.CompareTo(b.At));
        Length = MathF.Max(Length, at);
        return this;
    }

    internal void Begin()
    {
        nextCall = 0;
        foreach (var part in parts) part.HasBegun = false;
        foreach (var part in parts)
            if (part.Start is null) part.Apply(0);             // what starts later already stands where it will start from
        Show(0);
    }

    /// <summary>Puts everything where it is at a time of the clip.</summary>
    internal void Show(float time)
    {
        foreach (var part in parts)
        {
            if (time < part.At) continue;
            if (!part.HasBegun) part.Start?.Invoke();
            part.HasBegun = true;
            part.Apply(part.Ease(part.Seconds <= 0 ? 1 : Math.Min(1, (time - part.At) / part.Seconds)));
        }
        while (nextCall < calls.Count && calls[nextCall].At <= time) calls[nextCall++].Call();
    }

    private Clip Change<T>(Func<T> get, Action<T> set, Func<T, T, float, T> mix, T to, float seconds, T? from, float at, Func<float, float>? ease) where T : struct
    {
        var start = from ?? default;
        return Add(at, seconds, t => set(mix(start, to, t)), ease, from is null ? () => start = get() : null);
    }

    private sealed record Part(float At, float Seconds, Action<float> Apply, Func<float, float> Ease, Action? Start)
    {
        public bool HasBegun { get; set; }
    }
}
