using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Makes the object that it is attached to survive scene changes.</summary>
public sealed class Immortalizer : Component
{
    protected override void OnCreated() => Object.MakePersistent();
}
