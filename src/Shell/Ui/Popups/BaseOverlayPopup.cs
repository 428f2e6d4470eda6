using Kelthorn.Texts;
using Morvek.Common;

namespace Kelthorn.Ui;

/// <summary>Base class for popups that appear in front of all pages. <see cref="OverlayPopupController"/> shows and hides them.</summary>
public abstract class BaseOverlayPopup : UIScript
{
    private Action<OverlayPopupType>? hideListeners;

    /// <summary>Whether the popup is shown. False as soon as it starts to close.</summary>
    public bool IsActive { get; private set; }

    /// <summary>
    /// Whether the popup will soon close by itself, for example after a purchase. If a more important popup replaces it then, it doesn't
    /// return.
    /// </summary>
    public virtual bool IsFinished => false;

    public OverlayPopupType Type { get; internal set; }

    public void AddHideListener(Action<OverlayPopupType> listener) => hideListeners += listener;

    /// <summary>Prepares the popup. Called every time before the popup is shown.</summary>
    /// <param name="args">The arguments that were passed to <see cref="OverlayPopupController.ShowPopup"/>.</param>
    public virtual void Setup(object[] args) { }

    public abstract void Show();

    /// <summary>Hides the popup.</summary>
    /// <param name="notify">
    /// Whether to call the listeners added with <see cref="AddHideListener"/>. Pass false if a more important popup only replaces this one
    /// temporarily.
    /// </param>
    public virtual void Hide(bool notify)
    {
        if (notify) hideListeners.Raise(Type);
    }

    protected void SetActive(bool active) => IsActive = active;

    protected virtual void OnLanguageChanged()
    {
        foreach (var styler in Object.GetAllInChildren<TextStyler>(includeInactive: true)) styler.ApplyStyle();
    }

    protected override void OnCreated() =>
        Listen(() => Localization.LanguageChanged += OnLanguageChanged, () => Localization.LanguageChanged -= OnLanguageChanged);
}
