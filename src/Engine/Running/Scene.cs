namespace Kelthorn.Engine;

/// <summary>A group of objects that are loaded and destroyed together.</summary>
public sealed class Scene
{
    internal Scene(string name) => Name = name;

    public string Name { get; }

    internal List<SceneObject> Roots { get; } = [];

    /// <summary>The scene's top-level objects.</summary>
    public IEnumerable<SceneObject> Objects => Roots;
}
