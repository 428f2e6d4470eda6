namespace Kelthorn.Level;

/// <summary>What the obstacles of a level are called, for messages about those that are no longer there.</summary>
public sealed class ObstacleNameRegistry
{
    private readonly Dictionary<uint, string> names = [];

    public void Add(uint id, string name) => names[id] = name;

    public string GetName(uint id) => names.GetValueOrDefault(id, "Not Found");
}
