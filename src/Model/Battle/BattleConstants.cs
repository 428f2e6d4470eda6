namespace Kelthorn.Battle;

public static class BattleConstants
{
    /// <summary>How far the bow must be drawn to shoot, from 0 to 1 (full draw).</summary>
    public const float MinPower = 0.15f;

    public const float MaxWind = 5;

    /// <summary>Push force above which an explosion knocks an archer down.</summary>
    public const float HeavyHitDamage = 75;
}
