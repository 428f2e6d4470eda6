using System.Numerics;

namespace Kelthorn.Engine;

/// <summary>
/// Extension methods that animate a property from its current value to a new one. By default, animations slow down at the end and follow
/// game time. If the duration is 0, the change is applied and <c>onEnd</c> is called immediately.
/// </summary>
public static class Tweens
{
    /// <summary>Animates a number. The current value is passed to <paramref name="set"/> every frame.</summary>
    public static Tween Tween(
        this EngineObject owner, float from, float to, float seconds, Action<float> set,
        Func<float, float>? ease = null, Action? onEnd = null, bool useRealTime = false) =>
        Start(owner, null, seconds, t => set(from + (to - from) * t), ease, onEnd, useRealTime);

    public static Tween MoveTo(
        this RectTransform rect, Vector2 position, float seconds, Func<float, float>? ease = null, Action? onEnd = null, bool useRealTime = false)
    {
        var from = rect.AnchoredPosition;
        return Start(rect.Object, (rect, "place"), seconds, t => rect.AnchoredPosition = from + (position - from) * t, ease, onEnd, useRealTime);
    }

    public static Tween MoveTo(
        this Transform transform, Vector3 worldPosition, float seconds, Func<float, float>? ease = null, Action? onEnd = null, bool useRealTime = false)
    {
        var from = transform.Position;
        return Start(transform.Object, (transform, "place"), seconds, t => transform.Position = from + (worldPosition - from) * t, ease, onEnd, useRealTime);
    }

    public static Tween ScaleTo(
        this Transform transform, Vector3 scale, float seconds, Func<float, float>? ease = null, Action? onEnd = null, bool useRealTime = false)
    {
        var from = transform.LocalScale;
        return Start(transform.Object, (transform, "scale"), seconds, t => transform.LocalScale = from + (scale - from) * t, ease, onEnd, useRealTime);
    }

    /// <summary>
    /// Rotates a transform around the z axis to an angle in degrees. The angle isn't wrapped: rotating from 0 to 360 makes a full turn.
    /// </summary>
    public static Tween TurnTo(
        this Transform transform, float degrees, float seconds,
        Func<float, float>? ease = null, Action? onEnd = null, bool useRealTime = false)
    {
        float from = transform.LocalAngle;
        return Start(transform.Object, (transform, "angle"), seconds, t => transform.LocalAngle = from + (degrees - from) * t, ease, onEnd, useRealTime);
    }

    public static Tween FadeTo(
        this Graphic graphic, float alpha, float seconds,
        Func<float, float>? ease = null, Action? onEnd = null, bool useRealTime = false)
    {
        float from = graphic.Alpha;
        return Start(graphic, (graphic, "alpha"), seconds, t => graphic.Alpha = from + (alpha - from) * t, ease, onEnd, useRealTime);
    }

    public static Tween FadeTo(
        this CanvasGroup group, float alpha, float seconds,
        Func<float, float>? ease = null, Action? onEnd = null, bool useRealTime = false)
    {
        float from = group.Alpha;
        return Start(group, (group, "alpha"), seconds, t => group.Alpha = from + (alpha - from) * t, ease, onEnd, useRealTime);
    }

    private static Tween Start(EngineObject owner, object? key, float seconds, Action<float> apply, Func<float, float>? ease, Action? onEnd, bool useRealTime)
    {
        var tween = Stage.Current.Tweens.Start(new Tween(owner, key, seconds, apply, ease, onEnd, useRealTime));
        if (seconds <= 0) tween.Finish();
        return tween;
    }
}
