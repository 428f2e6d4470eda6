using Kelthorn.Engine;

namespace Kelthorn.App;

/// <summary>Lets its object outlive changes of scene.</summary>
public sealed class Immortalizer : Component
{
    protected override void OnCreated() => Object.Keep();
}
