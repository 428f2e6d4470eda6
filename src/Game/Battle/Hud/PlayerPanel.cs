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

    public void RefreshHealth() { }

    /// <summary>After damage.</summary>
    public void OnHealthChanged(float healthLost, float shieldLost) { }

    public void AddAbility(IAbility ability) { }
}
