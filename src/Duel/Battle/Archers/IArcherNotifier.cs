using Kelthorn.Arrows;

namespace Kelthorn.Battle;

/// <summary>
/// Applies changes to an archer on both clients. The authoritative client makes each change and sends it to the other client. On the other
/// client, these methods don't change the archer.
/// </summary>
public interface IArcherNotifier
{
    void AddPostEffect(PostEffect effect);

    void RemoveAllPostEffects();

    /// <summary>Reduces the turns left on each status effect by one.</summary>
    void ForceEndPostEffects();

    /// <summary>Moves all <see cref="KeepType.Givable"/> status effects from one archer to another.</summary>
    void TransferPostEffects(Archer from, Archer to);

    void Interact(ElectroAction action);

    /// <summary>Damages the archer and plays their reaction.</summary>
    /// <param name="amount">Damage before the body part's factor is applied.</param>
    /// <param name="data">Position, force and source of the hit. Pass the default value if the damage doesn't come from a hit.</param>
    /// <param name="part">The body part that determines the damage factor. Pass <see cref="BodyPart.None"/> for a factor of 1.</param>
    /// <param name="partNum">Index of the hit box in <see cref="BodyStuff.PartReceivers"/>, or -1 for none.</param>
    /// <returns>The damage dealt, or 0 if the opponent's client is the authoritative one.</returns>
    float DealDamage(float amount, DamageData data, BodyPart part, int partNum);

    /// <summary>
    /// Reports all hits on the archer to the opponent's client now rather than in the next frame. Call this before reporting anything that
    /// happened after them, or the opponent would see it in a different order.
    /// </summary>
    void SendHits();

    void RestoreHealth(float amount);

    void DamageShield(float amount);

    void BeginAim();

    /// <summary>Updates the archer's aim. Called every frame while the archer is aiming.</summary>
    /// <param name="aim">Aim direction: 0 is straight down, 0.5 is straight ahead, 1 is straight up.</param>
    /// <param name="pull">How far the bow is drawn, from 0 to 1.</param>
    void PullAim(float aim, float pull);

    void EndAim();

    void Shoot(float aim, float pull);

    void ChangeArrow(ArrowheadType type);
}
