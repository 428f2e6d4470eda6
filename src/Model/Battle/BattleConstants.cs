namespace Kelthorn.Battle;

public static class BattleConstants
{
    /// <summary>A bow pull counts only above this.</summary>
    public const float MinPower = 0.15f;

    /// <summary>The strongest wind there is.</summary>
    public const float MaxWind = 5;

    /// <summary>An explosion that pushes harder than this gets the heavy reaction.</summary>
    public const float HeavyHitDamage = 75;
}
