using System.Numerics;
using Kelthorn.Engine;

namespace Morvek.Common;

/// <summary>Creates, moves and finds scene objects. A template is a function that creates an object under a given parent.</summary>
public static class EngineExtensions
{
    /// <summary>Creates an object without a parent, using a template function.</summary>
    public static T Install<T>(this Func<Transform?, T> template) where T : EngineObject => Templates.Build(() => template(null));

    /// <summary>
    /// Creates an object from a template and attaches it to a parent. The template must set a world position, except on a canvas, where the
    /// position is relative to the parent.
    /// </summary>
    public static T Install<T>(this Func<Transform?, T> template, Transform parent) where T : EngineObject
    {
        if (parent is RectTransform) return Templates.Build(() => template(parent));
        var instance = template.Install();
        parent.Attach(TransformOf(instance));
        return instance;
    }

    /// <summary>Creates an object from a template at a world position and rotation, without a parent.</summary>
    public static T Install<T>(this Func<Transform?, T> template, Vector3 position, Quaternion rotation) where T : EngineObject => Templates.Build(() =>
    {
        var instance = template(null);
        var transform = TransformOf(instance);
        (transform.Position, transform.Rotation) = (position, rotation);
        return instance;
    });

    /// <summary>Destroys an object or component at the end of the frame, or after an optional delay in seconds of game time.</summary>
    public static void Destroy(this EngineObject it, float time = 0)
    {
        if (it is SceneObject sceneObject) sceneObject.Destroy(time);
        else ((Component)it).Destroy(time);
    }

    /// <summary>Keeps an object alive across scene changes. If it has a parent, it is detached first.</summary>
    public static void Immortalize(this SceneObject it) => it.MakePersistent();

    /// <summary>Attaches a child without changing its world position.</summary>
    public static void Attach(this Transform parent, Transform child) => child.SetParent(parent);

    /// <summary>Detaches an object from its parent without changing its world position.</summary>
    public static void Free(this Transform transform) => transform.SetParent(null);

    /// <summary>Detaches an object from its parent and sets its scale. Its world position doesn't change.</summary>
    public static void Free(this Transform transform, Vector3 scale)
    {
        transform.Free();
        transform.LocalScale = scale;
    }

    /// <summary>Returns the ancestor the given number of levels up, or null if there is none.</summary>
    public static Transform? GetParent(this Transform transform, int level)
    {
        Transform? current = transform;
        for (; level > 0 && current is not null; level--) current = current.Parent;
        return current;
    }

    /// <summary>Returns the nearest transform that meets the condition, or null. Checks this transform first, then its ancestors.</summary>
    public static Transform? GetParent(this Transform transform, Func<Transform, bool> condition)
    {
        Transform? current = transform;
        while (current is not null && !condition(current)) current = current.Parent;
        return current;
    }

    public static Transform[] GetTopChildren(this Transform transform) => [.. transform.Children];

    /// <summary>Returns all descendants, level by level: the children first, then the grandchildren, and so on.</summary>
    public static List<Transform> GetAllChildren(this Transform transform)
    {
        List<Transform> all = [.. transform.Children];
        for (int i = 0; i < all.Count; i++) all.AddRange(all[i].Children);
        return all;
    }

    /// <summary>Moves a UI element on its canvas.</summary>
    /// <param name="rect">The element to move.</param>
    /// <param name="translation">Distance to move, in canvas units.</param>
    /// <param name="relative">Whether to move along the element's own axes, which may be rotated.</param>
    public static void Move(this RectTransform rect, Vector2 translation, bool relative = false) =>
        rect.AnchoredPosition += relative ? rect.ToWorldDirection(translation.To_XYz(0)).XY() : translation;

    public static void Move(this RectTransform rect, float x, float y, bool relative = false) => rect.Move(new Vector2(x, y), relative);

    /// <summary>Returns the world area visible to an unrotated orthographic camera.</summary>
    public static Area GetViewBounds(this Camera camera) => ScreenExt.GetViewBounds(camera.Transform.Position.XY(), camera.HalfHeight);

    /// <summary>Returns the world area visible to an unrotated perspective camera at the given distance from it.</summary>
    public static Area GetViewBounds(this Camera camera, float distance) =>
        ScreenExt.GetViewBounds(camera.Transform.Position.XY(), camera.FieldOfView.ToRadians(), distance);

    internal static Transform TransformOf(EngineObject it) => it is SceneObject sceneObject ? sceneObject.Transform : ((Component)it).Transform;
}
