using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Kelthorn.Engine;
using Kelthorn.Look;
using Morvek.Common;
using SDL;
using SkiaSharp;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>The game's native window. Collects the player's input and displays the rendered frames.</summary>
internal sealed unsafe class Window : IDisposable
{
    private const SDL_WindowFlags DefaultFlags = SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;

    /// <summary>Window states in which the system sets the size, not the player.</summary>
    private const SDL_WindowFlags SystemSizedStates =
        SDL_WindowFlags.SDL_WINDOW_FULLSCREEN | SDL_WindowFlags.SDL_WINDOW_MAXIMIZED | SDL_WindowFlags.SDL_WINDOW_MINIMIZED;

    /// <summary>
    /// Number of polls with an unchanged size and state before <see cref="PlacementSettled"/> is raised. The delay is needed because the
    /// system reports a maximised window's size before its state.
    /// </summary>
    private const int PollsUntilSettled = 30;

    private readonly EventReader reader = new();
    private readonly List<InputEvent> inputEvents = [];
    private SDL_Window* window;
    private readonly Painter painter;
    private readonly GCHandle handle;
    private readonly WindowPlacement savedPlacement;

    /// <summary>Initial window size, in logical units. Reset to (0, 0) when the player chooses a different size.</summary>
    private (int Width, int Height) initialSize;

    /// <summary>Window size, in logical units, and state during the previous poll.</summary>
    private ((int Width, int Height) Size, SDL_WindowFlags State) placementAtLastPoll;

    /// <summary>
    /// Window size chosen by the player, in logical units, or (0, 0) if there is none. Ignores maximised and full-screen states.
    /// </summary>
    private (int Width, int Height) chosenSize;

    private int pollsWithoutChange;
    private bool isPolling;

    /// <summary>
    /// Whether the window will be maximised later, because it must first be in its normal state. See <see cref="NeedsNormalStateFirst"/>.
    /// </summary>
    private bool isMaximisePending;

    /// <summary>Opens the window.</summary>
    /// <param name="title">Text in the title bar.</param>
    /// <param name="backend">Whether to use OpenGL or software rendering.</param>
    /// <param name="savedPlacement">
    /// Task that loads the window's size and state from the previous run. It can run while SDL is initialising.
    /// </param>
    public Window(string title, RenderBackend backend, Task<WindowPlacement> savedPlacement)
    {
        // By default, SDL also reports touches as mouse events, and mouse events as touches. It reports a pen as both. If a pen counted as
        // two fingers, the player couldn't aim with it.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8).OrLog();
        SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0"u8).OrLog();
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8).OrLog();

        // A click that activates the window also counts in the game, so that the player can start drawing the bow with it.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8).OrLog();

        SDL_SetAppMetadata(title, null, null).OrLog();
        SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO).OrThrow();
        this.savedPlacement = savedPlacement.GetAwaiter().GetResult();
        chosenSize = (this.savedPlacement.Width, this.savedPlacement.Height);

        X11Errors.InstallHandler();
        RasterPainter.Prepare();
        bool triesOpenGl = backend == RenderBackend.OpenGl || (backend == RenderBackend.Auto && HasGraphicsCard);
        painter = (triesOpenGl ? TryCreateGlPainter(title, backend) : null) ?? CreateRasterPainter(title);

        SDL_SetWindowMinimumSize(window, WindowPlacement.MinWidth, WindowPlacement.MinHeight).OrLog();
        X11Background.SetColor(window, (uint)PaperWorld.Camp.Ink & 0xffffff);
        SDL_ShowWindow(window).OrLog();
        if (!this.savedPlacement.IsFullScreen) MaximiseIfPending();
        else if (NeedsNormalStateFirst) IsFullScreen = true;

        handle = GCHandle.Alloc(this);
        SDL_AddEventWatch(&OnSdlEvent, GCHandle.ToIntPtr(handle)).OrLog();
    }

    /// <summary>Raised when the player wants to close the window.</summary>
    public event Action? Closing;

    public event Action? Minimised;

    /// <summary>
    /// Raised with the window's size and state shortly after they have stopped changing, for example at the end of a resize. Also raised
    /// after the window has opened, but never while it is minimised.
    /// </summary>
    public event Action<WindowPlacement>? PlacementSettled;

    /// <summary>Raised with true when the window gets the keyboard focus, and with false when it loses the focus.</summary>
    public event Action<bool>? FocusChanged;

    /// <summary>Raised with the ID of a desktop notification when the player clicks on it.</summary>
    public event Action<uint>? NotificationClicked;

    /// <summary>
    /// Raised when a frame is due while <see cref="Poll"/> is blocked. Windows and macOS block it while the player is moving or resizing
    /// the window.
    /// </summary>
    public event Action? PollBlocked;

    public bool IsMinimised => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0;

    public bool HasFocus => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS) != 0;

    /// <summary>SDL gamepad IDs of the two players. The ID is 0 for a player without a gamepad.</summary>
    public IReadOnlyList<SDL_JoystickID> Pads => reader.Pads;

    /// <summary>Size of the window's content, in pixels.</summary>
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
            if (value && NeedsNormalStateFirst && IsMaximised)
            {
                isMaximisePending = true;
                if (SDL_RestoreWindow(window).OrLog()) SDL_SyncWindow(window);
            }
            if (SDL_SetWindowFullscreen(window, value).OrLog()) SDL_SyncWindow(window);
        }
    }

    /// <summary>Current size and state of the window, to be restored the next time the game starts.</summary>
    public WindowPlacement Placement
    {
        get
        {
            var flags = SDL_GetWindowFlags(window);
            if ((flags & SystemSizedStates) == 0) RememberSize(GetLogicalSize());
            return new(chosenSize.Width, chosenSize.Height, IsMaximised || isMaximisePending, IsFullScreen);
        }
    }

    /// <summary>
    /// Part of the window that isn't hidden by a notch or rounded corners, in pixels from the bottom left corner. Null if the system
    /// doesn't report one.
    /// </summary>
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

    /// <summary>Display scale from the system settings, applied to text and icons. 1 is 100%.</summary>
    public float DisplayScale => SDL_GetWindowDisplayScale(window) is > 0 and var scale ? scale : 1;

    /// <summary>
    /// Asks the system to bring the window to the front. This can take a few frames, so call it every frame until it returns true.
    /// </summary>
    /// <returns>Whether the window has the keyboard focus and isn't minimised.</returns>
    public bool BringToFront()
    {
        if (HasFocus && !IsMinimised) return true;
        if (IsMinimised) SDL_RestoreWindow(window).OrLog();
        SDL_RaiseWindow(window).OrLog();
        return false;
    }

    /// <summary>
    /// Returns the input events since the previous call, and raises the events of this class, such as <see cref="Closing"/>. The returned
    /// span is only valid until the next call.
    /// </summary>
    public ReadOnlySpan<InputEvent> Poll()
    {
        inputEvents.Clear();
        reader.SetWindowSize(Size, SDL_GetWindowPixelDensity(window));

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
                    painter.Invalidate();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                    MaximiseIfPending();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED:
                    Minimised?.Invoke();
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED or SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                    FocusChanged?.Invoke(e.Type == SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED);
                    break;
                case SDL_EventType.SDL_EVENT_NOTIFICATION_ACTION_INVOKED:
                    NotificationClicked?.Invoke(e.notification.which);
                    break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN when TogglesFullScreen(e.key):
                    IsFullScreen = !IsFullScreen;
                    break;
                case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                    if (SDL_OpenGamepad(e.gdevice.which) is null)
                        GameLogger.LogWarning($"A gamepad can't be used: {SDL_GetError()}", LogChannel.Input);
                    goto default;
                case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                    SDL_CloseGamepad(SDL_GetGamepadFromID(e.gdevice.which));
                    goto default;
                default:
                    reader.Convert(e, inputEvents);
                    break;
            }
        }
        isPolling = false;

        bool isPressed = HasLeftButton(SDL_GetMouseState(null, null));
        bool isActuallyPressed = isPressed && HasLeftButton(SDL_GetGlobalMouseState(null, null));
        bool isPointerHere = HasFocus && SDL_GetMouseFocus() == window;
        reader.CorrectLeftButton(isPressed, isActuallyPressed, isPointerHere, inputEvents);
        TrackPlacement();
        return CollectionsMarshal.AsSpan(inputEvents);
    }

    /// <summary>Switches on gamepad support. Call this after the first frame, because looking for gamepads takes a while.</summary>
    public static void EnableGamepads() => SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD).OrLog();

    /// <summary>Sets the program icon, which the system shows in the taskbar, for example.</summary>
    public void SetIcon(SKImage image)
    {
        using var pixels = new SKBitmap(new SKImageInfo(image.Width, image.Height, SKColorType.Bgra8888, SKAlphaType.Unpremul));
        image.ReadPixels(pixels.Info, pixels.GetPixels(), pixels.RowBytes);
        var icon = Sdl.OrThrow(
            SDL_CreateSurfaceFrom(image.Width, image.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ARGB8888, pixels.GetPixels(), pixels.RowBytes));
        SDL_SetWindowIcon(window, icon).OrLog();
        SDL_DestroySurface(icon);
    }

    /// <summary>Renders a frame and displays it in the window.</summary>
    /// <param name="draw">
    /// Draws the frame. Receives the surface and whether it still shows the previous frame. Returns the area that was redrawn, in pixels.
    /// </param>
    public void Show(Func<SKSurface, bool, SKRectI> draw)
    {
        var surface = painter.Begin();
        painter.End(draw(surface, painter.KeepsLastFrame));
    }

    /// <summary>Sets the number of screen refreshes that each frame waits for. 0 switches vertical sync off.</summary>
    /// <returns>Whether vertical sync could be set. Always false with software rendering.</returns>
    public bool SetVerticalSync(int refreshCount) => painter.SetVerticalSync(refreshCount);

    /// <summary>Sets a callback that saves the game when the user signs out of Windows. Has no effect on other systems.</summary>
    /// <param name="save">Must finish saving before it returns, because Windows then ends the program.</param>
    public void SetSignOutCallback(Action save)
    {
        if (!OperatingSystem.IsWindows()) return;

        nint windowHandle = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WIN32_HWND_POINTER, 0);
        WindowsSignOut.Watch(windowHandle, save);
    }

    /// <summary>Switches on text input from the keyboard or an input method.</summary>
    /// <param name="field">
    /// Area of the text field, in pixels from the bottom left corner. Input methods show their suggestions next to it.
    /// </param>
    public void StartTextInput(Area field)
    {
        float density = SDL_GetWindowPixelDensity(window);
        var fieldArea = new SDL_Rect
        {
            x = (int)(field.Left / density),
            y = (int)((Size.Height - field.Top) / density),
            w = (int)(field.Width / density),
            h = (int)(field.Height / density),
        };
        SDL_SetTextInputArea(window, &fieldArea, 0).OrLog();
        SDL_StartTextInput(window).OrLog();
    }

    /// <summary>Lets the player choose a folder in the system's own dialog. The returned task may complete on another thread.</summary>
    /// <param name="initialFolder">Folder in which the dialog opens, or an empty string for the system's default.</param>
    /// <returns>The folder, an empty string if the player cancels the dialog, or null if the dialog can't be shown.</returns>
    public Task<string?> ChooseFolder(string initialFolder)
    {
        var answer = new TaskCompletionSource<string?>(TaskCreationOptions.RunContinuationsAsynchronously);
        SDL_ShowOpenFolderDialog(
            &OnFolderChosen,
            GCHandle.ToIntPtr(GCHandle.Alloc(answer)),
            window,
            initialFolder == "" ? null : initialFolder,
            allow_many: false);
        return answer.Task;
    }

    public void StopTextInput() => SDL_StopTextInput(window).OrLog();

    public void Dispose()
    {
        SDL_RemoveEventWatch(&OnSdlEvent, GCHandle.ToIntPtr(handle));
        handle.Free();
        painter.Dispose();
        SDL_DestroyWindow(window);
        SDL_Quit();
    }

    /// <summary>
    /// Whether the window must be visible and in its normal state before it is maximised or enters full screen. On Wayland, it would
    /// otherwise open with oversized content, or return from full screen with its bottom edge below the screen.
    /// </summary>
    private static bool NeedsNormalStateFirst => WaylandDesktop.IsUsed;

    private bool IsMaximised => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MAXIMIZED) != 0;

    /// <summary>Maximises the window if <see cref="isMaximisePending"/> is set.</summary>
    private void MaximiseIfPending()
    {
        if (!isMaximisePending) return;
        isMaximisePending = false;
        if (SDL_MaximizeWindow(window).OrLog()) SDL_SyncWindow(window);
    }

    private static bool HasLeftButton(SDL_MouseButtonFlags buttons) => (buttons & SDL_MouseButtonFlags.SDL_BUTTON_LMASK) != 0;

    private void TrackPlacement()
    {
        var now = (GetLogicalSize(), SDL_GetWindowFlags(window) & SystemSizedStates);
        pollsWithoutChange = now == placementAtLastPoll ? pollsWithoutChange + 1 : 0;
        placementAtLastPoll = now;
        if (pollsWithoutChange == PollsUntilSettled && !IsMinimised) PlacementSettled?.Invoke(Placement);
    }

    /// <summary>
    /// Remembers a window size as the player's choice, unless it is the initial size. The initial size may have been reduced to fit a
    /// smaller display.
    /// </summary>
    private void RememberSize((int, int) now)
    {
        if (now == initialSize) return;
        chosenSize = now;
        initialSize = default;
    }

    /// <summary>Returns the size of the window's content, in logical units.</summary>
    private (int Width, int Height) GetLogicalSize()
    {
        int width, height;
        SDL_GetWindowSize(window, &width, &height).OrThrow();
        return (width, height);
    }

    /// <summary>
    /// Raises <see cref="PollBlocked"/> while the player is moving or resizing the window. Called by SDL for each event before
    /// <see cref="Poll"/> receives it. No exception may escape into SDL.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool OnSdlEvent(nint user, SDL_Event* e)
    {
        // SDL reports this while the player is moving or resizing the window.
        bool isDragged = e->Type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 == 1;
        if (!isDragged) return true;

        var window = (Window)GCHandle.FromIntPtr(user).Target!;
        if (!window.isPolling) return true;

        window.isPolling = false;
        window.painter.Invalidate();
        try { window.PollBlocked?.Invoke(); }
        catch (Exception error) { Log.Exception(error, "dragging the window"); }
        window.isPolling = true;
        return true;
    }

    /// <summary>
    /// Called by SDL with the result of a folder dialog, possibly on another thread. The folder list is null after an error, and empty if
    /// the player cancelled.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void OnFolderChosen(nint user, byte** folders, int filter)
    {
        var answerHandle = GCHandle.FromIntPtr(user);
        var answer = (TaskCompletionSource<string?>)answerHandle.Target!;
        answerHandle.Free();

        if (folders is null) GameLogger.Log($"The folder dialog can't be shown: {SDL_GetError()}", LogChannel.Service);
        answer.SetResult(folders is null ? null : Marshal.PtrToStringUTF8((nint)folders[0]) ?? "");
    }

    private static bool TogglesFullScreen(SDL_KeyboardEvent key)
    {
        bool isF11 = key.scancode == SDL_Scancode.SDL_SCANCODE_F11;
        bool isAltEnter = key.scancode == SDL_Scancode.SDL_SCANCODE_RETURN && (key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0;
        return !key.repeat && (isF11 || isAltEnter);
    }

    /// <summary>
    /// Whether the computer seems to have a GPU. On Linux, this checks for device files, because trying OpenGL without a GPU would delay
    /// the start by 0.1 s.
    /// </summary>
    private static bool HasGraphicsCard => !OperatingSystem.IsLinux() || Directory.Exists("/dev/dri") || File.Exists("/dev/nvidiactl");

    private Painter CreateRasterPainter(string title)
    {
        window = CreateHiddenWindow(title, DefaultFlags);
        return new RasterPainter(window);
    }

    /// <summary>
    /// Creates a window and an OpenGL painter for it. Returns null if OpenGL is unavailable or emulated. If the player has explicitly
    /// requested OpenGL, emulation is accepted and a failure throws an exception.
    /// </summary>
    private Painter? TryCreateGlPainter(string title, RenderBackend backend)
    {
        GlPainter? glPainter = null;
        try
        {
            GlPainter.Prepare();
            window = CreateHiddenWindow(title, DefaultFlags | SDL_WindowFlags.SDL_WINDOW_OPENGL);
            glPainter = new GlPainter(window);
            if (backend == RenderBackend.OpenGl || !glPainter.IsEmulated) return glPainter;
        }
        catch (InvalidOperationException error) when (backend != RenderBackend.OpenGl)
        {
            GameLogger.LogWarning($"OpenGL can't be used, so the processor draws: {error.Message}", LogChannel.Service);
        }

        glPainter?.Dispose();
        if (window is not null) SDL_DestroyWindow(window);
        window = null;
        return null;
    }

    /// <summary>Creates a hidden window in the centre of the main display, with the size and state from the previous run.</summary>
    private SDL_Window* CreateHiddenWindow(string title, SDL_WindowFlags flags)
    {
        SDL_Rect displayArea;
        SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &displayArea).OrThrow();

        var (width, height) = initialSize = savedPlacement.FitInto(displayArea.w, displayArea.h);
        isMaximisePending = savedPlacement.IsMaximised && NeedsNormalStateFirst;
        if (savedPlacement.IsMaximised && !NeedsNormalStateFirst) flags |= SDL_WindowFlags.SDL_WINDOW_MAXIMIZED;
        if (savedPlacement.IsFullScreen && !NeedsNormalStateFirst) flags |= SDL_WindowFlags.SDL_WINDOW_FULLSCREEN;

        var newWindow = Sdl.OrThrow(SDL_CreateWindow(title, width, height, flags | SDL_WindowFlags.SDL_WINDOW_HIDDEN));
        SDL_SetWindowPosition(newWindow, displayArea.x + (displayArea.w - width) / 2, displayArea.y + (displayArea.h - height) / 2).OrLog();
        return newWindow;
    }
}
