using System.Text.Json.Serialization;
using Kelthorn.App;
using Kelthorn.Content;

namespace Kelthorn.Ui;

/// <summary>Defines how and when each overlay popup is created. If a popup has several entries, the first one applies.</summary>
public sealed record OverlayPopupSettings : SettingsRecord, IValidatable
{
    [JsonPropertyName("_popupConfig")] public required IReadOnlyList<PopupOrderData> PopupConfig { get; init; }

    /// <summary>Returns the template path of a popup, or null if the popup has no entry.</summary>
    public string? GetPopup(OverlayPopupType kind) => GetPopupData(kind)?.Template;

    public PopupOrderData? GetPopupData(OverlayPopupType kind) => PopupConfig.FirstOrDefault(p => p.PopupType == kind);

    /// <summary>Whether a popup is created when the given scene loads, rather than when the popup is first shown.</summary>
    public bool IsLoadedInScene(OverlayPopupType kind, SceneId scene) => GetPopupData(kind) is { } popup && popup.TypeOfLoading switch
    {
        PopupLoadingType.AllScenes => true,
        PopupLoadingType.SelectedScene => popup.SceneType == scene,
        _ => false,
    };

    public IEnumerable<(string Property, string Problem)> Validate()
    {
        foreach (var kind in Enum.GetValues<OverlayPopupType>().Where(kind => GetPopupData(kind) is null))
            yield return (nameof(PopupConfig), $"{kind} is missing");
    }
}

/// <summary>Settings of an overlay popup.</summary>
/// <param name="PopupType">The popup that the settings apply to.</param>
/// <param name="Template">Path of the template that creates the popup.</param>
/// <param name="TypeOfLoading">When the popup is created.</param>
/// <param name="SceneType">Scene that creates the popup when it loads. Used only for <see cref="PopupLoadingType.SelectedScene"/>.</param>
/// <param name="OverTransitionEffect">Whether the popup stays visible on top of scene transitions.</param>
public sealed record PopupOrderData(
    OverlayPopupType PopupType, [property: TemplateName] string Template, PopupLoadingType TypeOfLoading, SceneId SceneType, bool OverTransitionEffect);
