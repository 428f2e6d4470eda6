using Kelthorn.Arrows;
using Kelthorn.Multiplayer;

namespace Kelthorn.Battle;

/// <summary>For the game that only shows what the other one decides. What an effect or a bonus does here, that one will tell.</summary>
public sealed class NullArcherNotifier(Archer archer) : IArcherNotifier
{
    public void AddPostEffect(PostEffect effect) => OpponentTurnBudget.Current?.ExpectEffect(archer, effect);

    public void RemoveAllPostEffects() { }

    public void ForceEndPostEffects() { }

    public void TransferPostEffects(Archer from, Archer to) { }

    public void Interact(ElectroAction action) { }

    public float DealDamage(float amount, DamageData data, BodyPart part, int partNum)
    {
        if (data == default) OpponentTurnBudget.Current?.ExpectWound(archer, amount);         // blows have a source, and are accounted for with it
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
