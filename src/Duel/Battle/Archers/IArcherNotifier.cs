using Kelthorn.Arrows;

namespace Kelthorn.Battle;

/// <summary>
/// All changes to an archer that the other player's game has to hear of. The game that decides the turn carries them out and sends them; in the other one
/// nothing happens until they arrive.
/// </summary>
public interface IArcherNotifier
{
    void AddPostEffect(PostEffect effect);

    void RemoveAllPostEffects();

    /// <summary>Each of them has one turn less.</summary>
    void ForceEndPostEffects();

    /// <summary>Those that can be handed on.</summary>
    void TransferPostEffects(Archer from, Archer to);

    void Interact(ElectroAction action);

    /// <param name="amount">Before the part of the body counts.</param>
    /// <param name="data">The hit.</param>
    /// <param name="part">Which part counts; none makes no difference.</param>
    /// <param name="partNum">The hit box among those of the body; -1 for none.</param>
    /// <returns>The health that it has cost.</returns>
    float DealDamage(float amount, DamageData data, BodyPart part, int partNum);

    void RestoreHealth(float amount);

    void DamageShield(float amount);

    void BeginAim();

    void PullAim(float aim, float pull);

    void EndAim();

    void Shoot(float aim, float pull);

    void ChangeArrow(ArrowheadType type);
}
