using System.Runtime.CompilerServices;
using Morvek.Common;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>No result of the window library is left unread: what fails either ends the attempt or is written to the log, with the call itself.</summary>
internal static unsafe class Sdl
{
    public static void OrThrow(this SDLBool done, [CallerArgumentExpression(nameof(done))] string call = "")
    {
        if (!done) throw new InvalidOperationException($"{call}: {SDL_GetError()}");
    }

    public static bool OrLog(this SDLBool done, [CallerArgumentExpression(nameof(done))] string call = "")
    {
        if (!done) GameLogger.LogWarning($"{call}: {SDL_GetError()}", LogChannel.Service);
        return done;
    }

    public static T* OrThrow<T>(T* made, [CallerArgumentExpression(nameof(made))] string call = "") where T : unmanaged =>
        made is not null ? made : throw new InvalidOperationException($"{call}: {SDL_GetError()}");
}
