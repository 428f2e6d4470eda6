namespace Kelthorn.Ui;

/// <summary>
/// When an overlay popup is created: when a particular scene loads, when any scene loads, or when the popup is first shown.
/// </summary>
public enum PopupLoadingType
{
    SelectedScene = 0,
    AllScenes = 1,
    LoadOnCall = 2,
}
