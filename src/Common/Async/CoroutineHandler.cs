namespace Morvek.Common.Async;

/// <summary>Runs coroutines for classes that aren't components.</summary>
public sealed class CoroutineHandler : SingleBehaviour<CoroutineHandler>
{
    protected override void Construct() { }

    protected override void CleanUp() { }
}
