namespace Kelthorn.Menus;

/// <summary>Page that the menus open with.</summary>
public enum MenuEntryMode
{
    Menu = 0,
    Versus = 1,
    Tournament = 2,
}
