using System.Numerics;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Scene objects: making, placing, finding. A template is a function that builds the object below the parent given to it.</summary>
public static class EngineExtensions
{
    public static T Install<T>(this Func<Transform?, T> template) where T : EngineObject => Templates.Build(() => template(null));

    /// <summary>A new one below a parent, at the place in the world that the template gives it. On a canvas that is its place below the parent.</summary>
    public static T Install<T>(this Func<Transform?, T> template, Transform parent) where T : EngineObject
    {
        if (parent is RectTransform) return Templates.Build(() => template(parent));
        var made = template.Install();
        parent.Attach(TransformOf(made));
        return made;
    }

    public static T Install<T>(this Func<Transform?, T> template, Vector3 position, Quaternion rotation) where T : EngineObject => Templates.Build(() =>
    {
        var made = template(null);
        var transform = TransformOf(made);
        (transform.Position, transform.Rotation) = (position, rotation);
        return made;
    });

    /// <summary>Goes after so many seconds of game time; at 0 at the end of the frame.</summary>
    public static void Destroy(this EngineObject it, float time = 0)
    {
        if (it is SceneObject sceneObject) sceneObject.Destroy(time);
        else ((Component)it).Destroy(time);
    }

    /// <summary>Lets the object outlive changes of scene.</summary>
    public static void Immortalize(this SceneObject it) => it.Keep();

    /// <summary>The child stays where it is in the world.</summary>
    public static void Attach(this Transform parent, Transform child) => child.SetParent(parent);

    /// <summary>Detached from its parent, it stays where it is in the world.</summary>
    public static void Free(this Transform transform) => transform.SetParent(null);

    public static void Free(this Transform transform, Vector3 scale)
    {
        transform.Free();
        transform.LocalScale = scale;
    }

    /// <summary>The ancestor so many steps up; null when the chain ends before.</summary>
    public static Transform? GetParent(this Transform transform, int level)
    {
        Transform? at = transform;
        for (; level > 0 && at is not null; level--) at = at.Parent;
        return at;
    }

    /// <summary>The first for which the condition holds, beginning with the transform itself.</summary>
    public static Transform? GetParent(this Transform transform, Func<Transform, bool> condition)
    {
        Transform? at = transform;
        while (at is not null && !condition(at)) at = at.Parent;
        return at;
    }

    public static Transform[] GetTopChildren(this Transform transform) => [.. transform.Children];

    /// <summary>All below it, level by level: children, then grandchildren, and so on.</summary>
    public static List<Transform> GetAllChildren(this Transform transform)
    {
        List<Transform> all = [.. transform.Children];
        for (int i = 0; i < all.Count; i++) all.AddRange(all[i].Children);
        return all;
    }

    /// <param name="rect">What moves on its canvas.</param>
    /// <param name="translation">How far.</param>
    /// <param name="relative">Whether the way is meant in the rectangle's own axes, which may be turned.</param>
    public static void Move(this RectTransform rect, Vector2 translation, bool relative = false) =>
        rect.AnchoredPosition += relative ? rect.Direction(translation.To_XYz(0)).XY() : translation;

    public static void Move(this RectTransform rect, float x, float y, bool relative = false) => rect.Move(new Vector2(x, y), relative);

    /// <summary>What an upright orthographic camera sees.</summary>
    public static Area GetViewBounds(this Camera camera) => ScreenExt.GetViewBounds(camera.Transform.Position.XY(), camera.HalfHeight);

    /// <summary>What an upright perspective camera sees so far in front of it.</summary>
    public static Area GetViewBounds(this Camera camera, float distance) => ScreenExt.GetViewBounds(camera.Transform.Position.XY(), camera.FieldOfView.ToRadians(), distance);

    internal static Transform TransformOf(EngineObject it) => it is SceneObject sceneObject ? sceneObject.Transform : ((Component)it).Transform;
}
