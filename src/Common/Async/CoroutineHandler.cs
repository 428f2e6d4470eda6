namespace Morvek.Common.Async;

/// <summary>A component of the scene on which code that is no component runs its routines.</summary>
public sealed class CoroutineHandler : SingleBehaviour<CoroutineHandler>
{
    protected override void Construct() { }

    protected override void CleanUp() { }
}
