using Kelthorn.Battle;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Everything that stands, hangs and flies between the archers.</summary>
public sealed class ObstaclesController : MonoSingleton<ObstaclesController>, IPostTurnStep
{
    public bool IsOneShot => false;

    public bool IsActing => false;

    /// <summary>Where the transporters are.</summary>
    public SerData[] GetTurnData() => [];

    /// <summary>The next shooter has come into view.</summary>
    public void NotifyTurnPassed() { }

    public void Begin() { }

    void IPostTurnStep.Dispose() { }

    protected override void Dispose() { }
}
