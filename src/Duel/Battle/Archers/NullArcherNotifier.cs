using Kelthorn.Arrows;

namespace Kelthorn.Battle;

/// <summary>For the game that only shows what the other one decides.</summary>
public sealed class NullArcherNotifier : IArcherNotifier
{
    public void AddPostEffect(PostEffect effect) { }

    public void RemoveAllPostEffects() { }

    public void ForceEndPostEffects() { }

    public void TransferPostEffects(Archer from, Archer to) { }

    public void Interact(ElectroAction action) { }

    public float DealDamage(float amount, DamageData data, BodyPart part, int partNum) => 0;

    public void RestoreHealth(float amount) { }

    public void DamageShield(float amount) { }

    public void BeginAim() { }

    public void PullAim(float aim, float pull) { }

    public void EndAim() { }

    public void Shoot(float aim, float pull) { }

    public void ChangeArrow(ArrowheadType type) { }
}
