using Kelthorn.Arrows;
using Kelthorn.Multiplayer;

namespace Kelthorn.Battle;

/// <summary>
/// Used while the opponent's client is the authoritative one. Leaves the archer unchanged, and only records which effects and damage to
/// expect from that game.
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
        // Damage without a source comes from a status effect or a bonus. Hits are already recorded when the arrow is shot.
        if (data == default)
            OpponentTurnBudget.Current?.ExpectEffectDamage(archer, amount);
        return 0;
    }

    public void RestoreHealth(float amount) { }

    public void DamageShield(float amount) { }

    public void BeginAim() { }

    public void PullAim(float aim, float pull) { }

    public void EndAim() { }

    public void Shoot(float aim, float pull) { }

    public void ChangeArrow(ArrowheadType type) { }
}
