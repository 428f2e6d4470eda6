using Kelthorn.Arrows;
using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>One archer's name, health, shield and arrows.</summary>
public sealed class PlayerPanel : UIScript
{
    public void HideTimer() { }

    /// <param name="withArrows">His arrows can be chosen beside it.</param>
    public void ShowTimer(bool withArrows) { }

    public void ShowArrows() { }

    public void HideArrows() { }

    /// <param name="pinned">It stays open until an arrow is chosen.</param>
    public void OpenArrows(bool pinned) { }

    public void SetSelectedIconAlpha(float alpha) { }

    public void LockSelectedIcon(bool locked) { }

    /// <summary>How many arrows of the selected kind are left.</summary>
    public void RefreshSelectedAmount() { }

    public void RefreshHealth() { }

    /// <summary>After damage.</summary>
    public void OnHealthChanged(float healthLost, float shieldLost) { }

    public void AddAbility(IAbility ability) { }

    /// <summary>Shows what has befallen him; one icon for each source.</summary>
    /// <param name="source">What left it.</param>
    /// <param name="value">Damage in a turn, 0 for none.</param>
    /// <param name="tooltipKey">Of the text that explains it.</param>
    /// <param name="turns">That are left.</param>
    public void AddEffectIcon(EffectSourceType source, float value, string tooltipKey, int turns) { }

    public void RemoveEffectIcon(EffectSourceType source) { }

    public void UpdateEffectIcon(EffectSourceType source, int turns) { }
}
