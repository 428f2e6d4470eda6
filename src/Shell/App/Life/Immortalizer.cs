using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Makes its object survive scene changes.</summary>
public sealed class Immortalizer : Component
{
    protected override void OnCreated() => Object.MakePersistent();
}
