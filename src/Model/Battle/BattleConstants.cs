namespace Kelthorn.Battle;

public static class BattleConstants
{
    /// <summary>Minimum draw needed to shoot, from 0 (bow not drawn) to 1 (fully drawn).</summary>
    public const float MinPower = 0.15f;

    public const float MaxWind = 5;

    /// <summary>Push force above which an explosion knocks an archer down.</summary>
    public const float HeavyHitDamage = 75;
}
