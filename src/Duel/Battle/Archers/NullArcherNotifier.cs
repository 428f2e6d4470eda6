using Kelthorn.Arrows;
using Kelthorn.Multiplayer;

namespace Kelthorn.Battle;

/// <summary>
/// No-op notifier used while the opponent's client is authoritative. Leaves the archer unchanged, and only records which effects and damage
/// that client is expected to report.
/// </summary>
public sealed class NullArcherNotifier(Archer archer) : IArcherNotifier
{
    public void AddPostEffect(PostEffect effect) => OpponentTurnBudget.Current?.ExpectEffect(archer, effect);

    public void RemoveAllPostEffects() { }

    public void ForceEndPostEffects() { }

    public void TransferPostEffects(Archer from, Archer to) { }

    public void Interact(ElectroAction action) { }

    public float DealDamage(float amount, DamageData data, BodyPart part, int partNum)
    {
        // Damage without a source comes from a status effect or a bonus. Damage from hits was already recorded when the arrow was shot.
        if (data == default)
            OpponentTurnBudget.Current?.ExpectEffectDamage(archer, amount);
        return 0;
    }

    public void SendHits() { }

    public void RestoreHealth(float amount) { }

    public void DamageShield(float amount) { }

    public void BeginAim() { }

    public void PullAim(float aim, float pull) { }

    public void EndAim() { }

    public void Shoot(float aim, float pull) { }

    public void ChangeArrow(ArrowheadType type) { }
}
