namespace Kelthorn.Battle;

public static class Damages
{
    /// <summary>For things of the level: what they do to an archer is a part of his full health, so that they hurt strong ones as much as weak ones.</summary>
    public static Damage GetShare(IDamageReceiver target, float share) => new(target is BodyDamageReceiver { Archer: { } archer } ? share * archer.Health.Max : 1);
}
