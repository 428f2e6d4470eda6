using System.Reflection;
using Kelthorn.Engine;

namespace Morvek.Common;

public static class ComponentCopyHelper
{
    /// <summary>Another of something, placed below its parent as the source is below its own.</summary>
    /// <param name="source">What is there already.</param>
    /// <param name="template">Builds one like it, see <see cref="EngineExtensions"/>.</param>
    /// <param name="parent">Where the new one goes.</param>
    public static T InstantiateCopy<T>(this T source, Func<Transform?, T> template, Transform parent) where T : Component => Templates.Build(() =>
    {
        var copy = template(parent);
        copy.Transform.LocalPosition = source.Transform.LocalPosition;
        copy.Transform.LocalScale = source.Transform.LocalScale;
        copy.Transform.LocalRotation = source.Transform.LocalRotation;
        return copy;
    });

    /// <summary>Gives an object a component like the source, or the one that it has the source's public state.</summary>
    public static Component CopyComponent(this SceneObject target, Component source)
    {
        var type = source.GetType();
        var copy = target.Components.FirstOrDefault(type.IsInstanceOfType) ?? target.Add((Component)Activator.CreateInstance(type)!);
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public)) field.SetValue(copy, field.GetValue(source));
        foreach (var property in type.GetProperties(BindingFlags.Instance | BindingFlags.Public))
            if (property is { GetMethod.IsPublic: true, SetMethod.IsPublic: true } && property.GetIndexParameters().Length == 0) property.SetValue(copy, property.GetValue(source));
        return copy;
    }
}
