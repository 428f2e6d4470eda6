using Kelthorn.Arrows;

namespace Kelthorn.Battle;

/// <summary>One archer of a round: where he stands, who moves him, what he has left. What one sees of him is his <see cref="Body"/>.</summary>
public sealed class Archer
{
    public Location Location { get; }

    public Side Side => Location.Side;

    public ArcherBody Body { get; } = null!;

    public string PlayerName { get; set; } = "";

    /// <summary>Somebody at this machine moves him.</summary>
    public bool IsPlayer { get; }

    public IHealth Health => new ArcherHealth(1);

    public void RestoreHealth(float amount) { }

    public void Interact(ElectroAction action) { }

    public bool IsPostEffectOnWispling(EffectSourceType source) => false;

    /// <param name="skipped">He has let his turn pass.</param>
    public void EndTurn(bool skipped) { }

    public void RaiseWon() { }

    public void MarkConceded() { }
}
