using Kelthorn.Battle;
using Kelthorn.Multiplayer;
using Morvek.Common;

namespace Kelthorn.Level;

/// <summary>Everything that stands, hangs and flies between the archers.</summary>
public sealed class ObstaclesController : MonoSingleton<ObstaclesController>, IPostTurnStep
{
    /// <summary>Lines shall pass through all obstacles for a while, or no longer.</summary>
    public event Action<bool>? IgnoreRaycastChanged;

    public bool IsOneShot => false;

    public bool IsActing => false;

    /// <summary>Where the transporters are.</summary>
    public SerData[] GetTurnData() => [];

    /// <summary>The next shooter has come into view.</summary>
    public void NotifyTurnPassed() { }

    public void SetIgnoreRaycast(bool on) => IgnoreRaycastChanged?.Invoke(on);

    public void Begin() { }

    void IPostTurnStep.Dispose() { }

    protected override void Dispose() { }
}
