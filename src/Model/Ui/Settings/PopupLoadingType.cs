namespace Kelthorn.Ui;

/// <summary>When a popup is built.</summary>
public enum PopupLoadingType
{
    SelectedScene = 0,
    AllScenes = 1,
    LoadOnCall = 2,
}
