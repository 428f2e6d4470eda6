namespace Tamsel.UI;

/// <summary>The page that a <see cref="UiController.PageOpened"/> or <see cref="UiController.PageClosed"/> event refers to.</summary>
public readonly record struct UiPageInfo(string Name, bool IsPopup);
