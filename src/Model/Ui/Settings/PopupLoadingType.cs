namespace Kelthorn.Ui;

/// <summary>When an overlay popup is created: with one scene, with every scene, or when it is first shown.</summary>
public enum PopupLoadingType
{
    SelectedScene = 0,
    AllScenes = 1,
    LoadOnCall = 2,
}
