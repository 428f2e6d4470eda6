using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Component that keeps its object alive when the scene changes.</summary>
public sealed class Immortalizer : Component
{
    protected override void OnCreated() => Object.MakePersistent();
}
