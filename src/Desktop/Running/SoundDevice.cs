using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Kelthorn.Engine;
using Morvek.Common;
using SDL;
using static SDL.SDL3;

namespace Kelthorn.Desktop;

/// <summary>The way to the loudspeakers. Where there are none, the sound runs on unheard, so that what waits for its end goes on.</summary>
internal sealed unsafe class SoundDevice : IDisposable
{
    private const int Frequency = 48000;

    /// <summary>The window library's driver for machines without loudspeakers.</summary>
    private const string Unheard = "dummy";

    /// <summary>Frames that the device takes at once. The usual buffer is half as long, and runs dry while pages are made.</summary>
    private static ReadOnlySpan<byte> Buffer => "2048"u8;

    private readonly IApplication application;
    private readonly float[] samples = new float[8192];
    private readonly GCHandle handle;
    private SDL_AudioStream* stream;

    public SoundDevice(IApplication application)
    {
        this.application = application;
        handle = GCHandle.Alloc(this);
        SDL_SetHint(SDL_HINT_AUDIO_DEVICE_SAMPLE_FRAMES, Buffer);
        stream = Find();
    }

    /// <summary>Nothing tells of headphones that come when nothing could be heard. Call it when the player may have plugged some in.</summary>
    public void Reopen()
    {
        if (SDL_GetCurrentAudioDriver() is not (null or Unheard)) return;
        if (stream is not null) SDL_DestroyAudioStream(stream);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        stream = Find();
    }

    private SDL_AudioStream* Find()
    {
        // Asked for a card that isn't there, ALSA fills the console with complaints. Who chose a driver by SDL_AUDIO_DRIVER keeps it.
        if (OperatingSystem.IsLinux() && !Directory.Exists("/dev/snd")) SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio,dummy"u8);
        else SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
        var found = Open();
        if (found is null)
        {
            GameLogger.LogWarning($"No sound device: {SDL_GetError()}", LogChannel.Service);
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
            SDL_SetHint(SDL_HINT_AUDIO_DRIVER, Unheard).OrLog();
            found = Open();
        }
        if (found is not null) SDL_ResumeAudioStreamDevice(found).OrLog();
        return found;
    }

    private SDL_AudioStream* Open()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return null;
        var kind = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = Frequency };
        return SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &kind, &Feed, GCHandle.ToIntPtr(handle));
    }

    /// <summary>The device wants so many bytes more. Runs on a thread of its own, from which no error may escape.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Feed(nint user, SDL_AudioStream* stream, int wanted, int total)
    {
        var device = (SoundDevice)GCHandle.FromIntPtr(user).Target!;
        try
        {
            for (int left = wanted / sizeof(float); left > 0;)
            {
                // Left and right come in pairs.
                var piece = device.samples.AsSpan(0, Math.Min((left + 1) & ~1, device.samples.Length));
                device.application.Mix(piece);
                fixed (float* first = piece) SDL_PutAudioStreamData(stream, (nint)first, piece.Length * sizeof(float));
                left -= piece.Length;
            }
        }
        catch (Exception error)
        {
            Log.Exception(error, "sound");
        }
    }

    public void Dispose()
    {
        if (stream is not null) SDL_DestroyAudioStream(stream);
        handle.Free();
    }
}
