namespace Kelthorn.Battle;

/// <summary>The hit box of one part of an archer's body.</summary>
public sealed class PartDamageReceiver : BodyDamageReceiver
{
    public required BodyPart Type { get; init; }

    /// <summary>Index of this hit box in <see cref="BodyStuff.PartReceivers"/>.</summary>
    public int PartNum { get; private set; }

    public void Bind(Archer archer, int partNum)
    {
        Bind(archer);
        PartNum = partNum;
    }

    protected override float ApplyToArcher(Damage amount, DamageData data, bool ignoreParts) =>
        Archer.Notifier.DealDamage(amount.Base, data, ignoreParts ? BodyPart.None : Type, PartNum);
}
