namespace Morvek.Common.Async;

/// <summary>Runs routines for classes that aren't components themselves.</summary>
public sealed class CoroutineHandler : SingleBehaviour<CoroutineHandler>
{
    protected override void Construct() { }

    protected override void CleanUp() { }
}
