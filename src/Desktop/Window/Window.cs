using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>The window with its picture and its events.</summary>
internal sealed unsafe class Window : IDisposable
{
    private const SDL_WindowFlags DefaultFlags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;

    /// <summary>What isn't a size of the player's own: the system gives it, or it will be another one in a moment.</summary>
    private const SDL_WindowFlags Sized = SDL_WindowFlags.SDL_WINDOW_FULLSCREEN | SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_MINIMIZED;

    /// <summary>Polls after which a size stays: that of a window about to be maximised comes before the word that it is.</summary>
    private const int Settled = 30;

    /// <summary>Letters on a line of a message box.</summary>
    private const int MaxLineLength = 80;

    private readonly EventReader reader = new();
    private readonly List<InputEvent> happened = [];
    private SDL_Window* window;
    private readonly Painter painter;
    private readonly GCHandle handle;
    private readonly WindowPlacement former;
    private (int Width, int Height) opened, size, chosen;
    private int pollsOfThisSize;
    private bool isPolling, becomesMaximised;

    /// <param name="former">How the player has left it. To read that takes as long as the window library needs to get ready.</param>
    public Window(string title, RenderBackend way, Task<WindowPlacement> former)
    {
        // Touches arrive as what they are; those that SDL makes of the mouse, and the other way round, would come twice.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8).OrLog();
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0"u8).OrLog();
        // Who comes back from another window with a click has clicked, and may draw his bow with it.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8).OrLog();
        SDL_SetAppMetadata(title, null, null).OrLog();
        SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO).OrThrow();
        this.former = former.GetAwaiter().GetResult();
        chosen = (this.former.Width, this.former.Height);
        X11Errors.Survive();
        RasterPainter.Prepare();
        bool triesCard = way == RenderBackend.OpenGl || (way == RenderBackend.Fitting && HasGraphicsCard);
        painter = (triesCard ? OpenGl(title, way) : null) ?? Raster(title);
        SDL_SetWindowMinimumSize(window, WindowPlacement.MinWidth, WindowPlacement.MinHeight).OrLog();
        X11Background.Lay(window, (uint)PaperWorld.Camp.Ink & 0xffffff);
        SDL_ShowWindow(window).OrLog();
        if (!this.former.IsFullScreen) Maximise();
        else if (GrowsLate) IsFullScreen = true;
        handle = GCHandle.Alloc(this);
        SDL_AddEventWatch(&OnSdlEvent, GCHandle.ToIntPtr(handle)).OrLog();
    }

    /// <summary>The player wants to close it.</summary>
    public event Action? Closing;

    public event Action? Minimised;

    /// <summary>The player types here from now on, or elsewhere.</summary>
    public event Action<bool>? FocusChanged;

    /// <summary>Tells the number of a system's notice.</summary>
    public event Action<uint>? NoticeClicked;

    /// <summary>A frame is due while <see cref="Poll"/> doesn't return: Windows and macOS hold it as long as the player drags the window or its edge.</summary>
    public event Action? Held;

    /// <summary>Nobody can see it.</summary>
    public bool IsMinimised => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0;

    /// <summary>What the player types arrives here.</summary>
    public bool IsInFront => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS) != 0;

    /// <inheritdoc cref="EventReader.Pads"/>
    public IReadOnlyList<SDL_JoystickID> Pads => reader.Pads;

    public (int Width, int Height) Size
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(window, &width, &height).OrThrow();
            return (width, height);
        }
    }

    public bool IsFullScreen
    {
        get => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set
        {
            if (value && GrowsLate && IsMaximised)
            {
                becomesMaximised = true;
                if (SDL_RestoreWindow(window).OrLog()) SDL_SyncWindow(window);
            }
            if (SDL_SetWindowFullscreen(window, value).OrLog()) SDL_SyncWindow(window);
        }
    }

    /// <summary>How the player has it now.</summary>
    public WindowPlacement Shape
    {
        get
        {
            var flags = SDL_GetWindowFlags(window);
            if ((flags & Sized) == 0) Choose(ReadSize());
            return new(chosen.Width, chosen.Height, IsMaximised || becomesMaximised, IsFullScreen);
        }
    }

    /// <summary>What neither a notch nor rounded corners cover, in pixels, y up; null if the system doesn't say.</summary>
    public Area? SafeArea
    {
        get
        {
            SDL_Rect safe;
            if (!SDL_GetWindowSafeArea(window, &safe)) return null;
            float density = SDL_GetWindowPixelDensity(window);
            return new(safe.x * density, Size.Height - (safe.y + safe.h) * density, safe.w * density, safe.h * density);
        }
    }

    /// <summary>How much larger than usual the player has text and signs shown.</summary>
    public float DisplayScale => SDL_GetWindowDisplayScale(window) is > 0 and var scale ? scale : 1;

    /// <summary>Asks the system to put the window before all others. Whether that has worked shows only some frames later, so go on asking.</summary>
    /// <returns>Whether the player has it before him.</returns>
    public bool ComeForward()
    {
        if (IsInFront && !IsMinimised) return true;
        if (IsMinimised) SDL_RestoreWindow(window).OrLog();
        SDL_RaiseWindow(window).OrLog();
        return false;
    }

    /// <summary>What the player did since the last call.</summary>
    public ReadOnlySpan<InputEvent> Poll()
    {
        happened.Clear();
        reader.Fit(Size, SDL_GetWindowPixelDensity(window));
        SDL_Event e;
        isPolling = true;
        while (SDL_PollEvent(&e))
        {
            switch (e.Type)
            {
                case SDL_EventType.SDL_EVENT_QUIT:
                    Closing?.Invoke();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_EXPOSED or SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                    painter.Forget();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                    Maximise();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                    Minimised?.Invoke();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    FocusChanged?.Invoke(e.Type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED);
                    break;
                case SDL_EventType.SDL_EVENT_NOTIFICATION_ACTION_INVOKED:
                    NoticeClicked?.Invoke(e.notification.which);
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when TogglesFullScreen(e.key):
                    IsFullScreen = !IsFullScreen;
                    break;
                case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                    if (SDL_OpenGamepad(e.gdevice.which) is null) GameLogger.LogWarning($"A game pad can't be used: {SDL_GetError()}", LogChannel.Input);
                    goto default;
                case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                    SDL_CloseGamepad(SDL_GetGamepadFromID(e.gdevice.which));
                    goto default;
                default:
                    reader.Read(e, happened);
                    break;
            }
        }
        isPolling = false;
        bool isPressed = IsLeft(SDL_GetMouseState(null, null));
        reader.FindMissed(isPressed, isPressed && IsLeft(SDL_GetGlobalMouseState(null, null)), IsInFront && SDL_GetMouseFocus() == window, happened);
        NoteSize();
        return CollectionsMarshal.AsSpan(happened);
    }

    /// <summary>Tells the player why there is no game to see.</summary>
    public static void Complain(string title, string text)
    {
        try { SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, OperatingSystem.IsLinux() ? Wrap(text) : text, null).OrLog(); }
        catch (DllNotFoundException)
        {
            if (OperatingSystem.IsWindows()) WindowsMessageBox.Show(title, text);
        }
    }

    /// <summary>Looking for game pads takes a while, so the first picture comes before.</summary>
    public static void FindPads() => SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD).OrLog();

    /// <summary>The sign that the system shows for the program.</summary>
    public void SetSign(SKImage image)
    {
        using var pixels = new SKBitmap(new SKImageInfo(image.Width, image.Height, SKColorType.Bgra8888, SKAlphaType.Unpremul));
        image.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes);
        var sign = Sdl.OrThrow(SDL_CreateSurfaceFrom(image.Width, image.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888, pixels.GetPixels(), pixels.RowBytes));
        SDL_SetWindowIcon(window, sign).OrLog();
        SDL_DestroySurface(sign);
    }

    /// <summary>Has a picture drawn and shows it.</summary>
    /// <param name="draw">Also learns whether the last picture is there still; tells what it has drawn.</param>
    public void Show(Func<SKSurface, bool, SKRectI> draw)
    {
        var surface = painter.Begin();
        painter.End(draw(surface, painter.KeepsLastFrame));
    }

    /// <inheritdoc cref="Platform.SetVerticalSync"/>
    public bool SetVerticalSync(int count) => painter.SetVerticalSync(count);

    /// <param name="save">Runs when the player signs out of the system, which ends the program right after it.</param>
    public void OnSignOut(Action save)
    {
        if (OperatingSystem.IsWindows()) SignOut.Heed(SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0), save);
    }

    /// <summary>From now on the keyboard writes text; an input method shows its choices beside the field.</summary>
    public void StartWriting(Area field)
    {
        float density = SDL_GetWindowPixelDensity(window);
        var place = new SDL_Rect
        {
            x = (int)(field.Left / density), y = (int)((Size.Height - field.Top) / density), w = (int)(field.Width / density), h = (int)(field.Height / density),
        };
        SDL_SetTextInputArea(window, &place, 0).OrLog();
        SDL_StartTextInput(window).OrLog();
    }

    /// <inheritdoc cref="Platform.ChooseFolder"/>
    public Task<string?> ChooseFolder(string former)
    {
        var answer = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        SDL_ShowOpenFolderDialog(&AnswerFolder, GCHandle.ToIntPtr(GCHandle.Alloc(answer)), window, former == "" ? null : former, allow_many: false);
        return answer.Task;
    }

    public void StopWriting() => SDL_StopTextInput(window).OrLog();

    public void Dispose()
    {
        SDL_RemoveEventWatch(&OnSdlEvent, GCHandle.ToIntPtr(handle));
        handle.Free();
        painter.Dispose();
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    /// <summary>There a window that opens large shows its picture too large, and a maximised one comes back from full screen with its lower edge below the screen. So each step is made alone.</summary>
    private static bool GrowsLate => WaylandDesktop.IsUsed;

    private bool IsMaximised => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0;

    /// <summary>What had to wait.</summary>
    private void Maximise()
    {
        if (!becomesMaximised) return;
        becomesMaximised = false;
        if (SDL_MaximizeWindow(window).OrLog()) SDL_SyncWindow(window);
    }

    private static bool IsLeft(SDL_MouseButtonFlags pressed) => (pressed & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) != 0;

    private void NoteSize()
    {
        var now = ReadSize();
        pollsOfThisSize = now == size && (SDL_GetWindowFlags(window) & Sized) == 0 ? pollsOfThisSize + 1 : 0;
        size = now;
        if (pollsOfThisSize == Settled) Choose(now);
    }

    /// <summary>The size in which it has opened isn't the player's choice: a smaller display may have asked for it.</summary>
    private void Choose((int, int) now)
    {
        if (now != opened) (chosen, opened) = (now, default);
    }

    private (int Width, int Height) ReadSize()
    {
        int width, height;
        SDL_GetWindowSize(window, &width, &height).OrThrow();
        return (width, height);
    }

    /// <summary>The plainest boxes show a sentence as one line, however long it is.</summary>
    private static string Wrap(string text)
    {
        var lines = new StringBuilder();
        int column = 0;
        foreach (string word in text.Replace("\n", " \n ").Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (column > 0 && (word == "\n" || column + word.Length > MaxLineLength))
            {
                lines.Append('\n');
                column = 0;
            }
            if (word == "\n") continue;
            lines.Append(column > 0 ? " " : "").Append(word);
            column += word.Length + 1;
        }
        return lines.ToString();
    }

    /// <summary>Hears of events before they can be polled. No error may escape from here.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool OnSdlEvent(nint user, SDL_Event* e)
    {
        if (e->Type != SDL_EventType.SDL_EVENT_WINDOW_EXPOSED || e->window.data1 != 1) return true; // 1: the window is being dragged
        var window = (Window)GCHandle.FromIntPtr(user).Target!;
        if (!window.isPolling) return true;
        window.isPolling = false;
        window.painter.Forget();
        try { window.Held?.Invoke(); }
        catch (Exception error) { Log.Exception(error, "dragging the window"); }
        window.isPolling = true;
        return true;
    }

    /// <summary>Called once for each dialog, perhaps on another thread. No list is an error, an empty one a player who chose nothing.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void AnswerFolder(nint user, byte** folders, int filter)
    {
        var asked = GCHandle.FromIntPtr(user);
        var answer = (TaskCompletionSource<string?>)asked.Target!;
        asked.Free();
        if (folders is null) GameLogger.Log($"No dialog for folders: {SDL_GetError()}", LogChannel.Service);
        answer.SetResult(folders is null ? null : Marshal.PtrToStringUTF8((nint)folders[0]) ?? "");
    }

    private static bool TogglesFullScreen(SDL_KeyboardEvent key) => !key.repeat
        && (key.scancode == SDL_Scancode.SDL_SCANCODE_F11 || (key.scancode == SDL_Scancode.SDL_SCANCODE_RETURN && (key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0));

    /// <summary>Asking the system's files spares a machine without a card the tenth of a second that trying OpenGL takes.</summary>
    private static bool HasGraphicsCard => !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri") || File.Exists("/dev/nvidiactl");

    private Painter Raster(string title)
    {
        window = Open(title, DefaultFlags);
        return new RasterPainter(window);
    }

    /// <summary>Null if the player didn't insist on it and it isn't worth it.</summary>
    private Painter? OpenGl(string title, RenderBackend way)
    {
        GlPainter? made = null;
        try
        {
            GlPainter.Prepare();
            window = Open(title, DefaultFlags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
            made = new GlPainter(window);
            if (way == RenderBackend.OpenGl || !made.IsSoftware) return made;
        }
        catch (InvalidOperationException error) when (way != RenderBackend.OpenGl)
        {
            GameLogger.LogWarning($"No OpenGL, the processor draws: {error.Message}", LogChannel.Service);
        }
        made?.Dispose();
        if (window is not null) SDL_DestroyWindow(window);
        window = null;
        return null;
    }

    /// <summary>In the middle of the display, as the player has left it; not shown yet.</summary>
    private SDL_Window* Open(string title, SDL_WindowFlags flags)
    {
        SDL_Rect room;
        SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &room).OrThrow();
        var (width, height) = opened = former.FitInto(room.w, room.h);
        becomesMaximised = former.IsMaximised && GrowsLate;
        if (former.IsMaximised && !GrowsLate) flags |= SDL_WindowFlags.SDL_WINDOW_MAXIMIZED;
        if (former.IsFullScreen && !GrowsLate) flags |= SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;
        var made = Sdl.OrThrow(SDL_CreateWindow(title, width, height, flags | SDL_WindowFlags.SDL_WINDOW_HIDDEN));
        SDL_SetWindowPosition(made, room.x + (room.w - width) / 2, room.y + (room.h - height) / 2).OrLog();
        return made;
    }
}
