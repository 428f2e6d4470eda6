namespace Kelthorn.Menus;

/// <summary>First page that the menus show.</summary>
public enum MenuEntryMode
{
    Menu = 0,
    Versus = 1,
    Tournament = 2,
}
