namespace Tamsel.UI;

/// <summary>What is told about a page that opens or closes.</summary>
public readonly record struct UiPageInfo(string Name, bool IsPopup);
