using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;

namespace Kelthorn.Ui;

/// <summary>What each overlay popup is built from, and when. Of two entries for one kind the first counts.</summary>
public sealed record OverlayPopupSettings : SettingsRecord, IValidatable
{
    [JsonPropertyName("_popupConfig")] public required IReadOnlyList<PopupOrderData> PopupConfig { get; init; }

    /// <summary>The path of its template.</summary>
    public string? GetPopup(OverlayPopupType kind) => GetPopupData(kind)?.Template;

    public PopupOrderData? GetPopupData(OverlayPopupType kind) => PopupConfig.FirstOrDefault(p => p.PopupType == kind);

    public bool IsLoadedInScene(OverlayPopupType kind, SceneId scene) => GetPopupData(kind) is { } popup && popup.TypeOfLoading switch
    {
        PopupLoadingType.AllScenes => true,
        PopupLoadingType.SelectedScene => popup.SceneType == scene,
        _ => false,
    };

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        foreach (var kind in Enum.GetValues<OverlayPopupType>().Where(kind => GetPopupData(kind) is null)) yield return (nameof(PopupConfig), $"{kind} is missing");
    }
}

/// <param name="SceneType">Counts only for a selected scene.</param>
/// <param name="OverTransitionEffect">Lies over the picture that hides a change of scenes.</param>
public sealed record PopupOrderData(
    OverlayPopupType PopupType, [property: TemplateName] string Template, PopupLoadingType TypeOfLoading, SceneId SceneType, bool OverTransitionEffect);
