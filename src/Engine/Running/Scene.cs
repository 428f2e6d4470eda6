namespace Kelthorn.Engine;

/// <summary>Objects that come and go together.</summary>
public sealed class Scene
{
    internal Scene(string name) => Name = name;

    public string Name { get; }

    internal List<SceneObject> Roots { get; } = [];

    public IEnumerable<SceneObject> Objects => Roots;
}
