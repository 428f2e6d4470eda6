namespace Kelthorn.Menus;

/// <summary>What the start scene opens.</summary>
public enum MenuEntryMode
{
    Menu = 0,
    Versus = 1,
    Tournament = 2,
}
