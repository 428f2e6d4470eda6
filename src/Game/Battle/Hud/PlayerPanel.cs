using Morvek.Common;

namespace Kelthorn.Battle;

/// <summary>One archer's name, health, shield and arrows.</summary>
public sealed class PlayerPanel : UIScript
{
    public void HideTimer() { }
}
