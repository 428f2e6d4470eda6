using System.Globalization;
using Kelthorn.Engine;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

internal sealed class DesktopPlatform(Window window) : Platform
{
    public override string Clipboard
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value).OrLog();
    }

    public override string Region => RegionInfo.CurrentRegion.TwoLetterISORegionName;

    public override bool IsFullScreen { get => window.IsFullScreen; set => window.IsFullScreen = value; }

    protected override void OnWriting(Area? field)
    {
        if (field is { } area) window.StartWriting(area);
        else window.StopWriting();
    }

    protected override void OnOpen(Uri address) => SDL_OpenURL(address.AbsoluteUri).OrLog();
}
