using SDL;
using static SDL.SDL3;

namespace Magpie.Desktop;

/// The loudspeaker. All of it happens on a thread of its own: no sound driver can stop or delay the game.
sealed unsafe class Speaker : ISpeaker, IDisposable
{
    /// 5 ms, and how much is sent ahead: a collection of garbage must not be heard.
    const int BlockSamples = 256, Ahead = BlockSamples * 6;

    readonly Mixer mixer = new();
    readonly AutoResetEvent news = new(false);
    readonly Thread thread;
    volatile bool isOver;

    public Speaker()
    {
        thread = new(Work) { Name = "Sound", IsBackground = true, Priority = ThreadPriority.AboveNormal };
        thread.Start();
    }

    /// While the window is minimised.
    public bool IsHeld { set => mixer.IsHeld = value; }

    public void Play(ReadOnlySpan<Voice> voices) => mixer.Want(voices);

    /// A loudspeaker was plugged in.
    public void NoteDevice() => news.Set();

    void Work()
    {
        try
        {
            var stream = Open();
            if (stream == null) return;
            Span<float> block = stackalloc float[BlockSamples * 2];
            while (!isOver)
            {
                while (SDL_GetAudioStreamQueued(stream) < Ahead * 2 * sizeof(float) && mixer.Mix(block))
                    fixed (float* samples = block) SDL_PutAudioStreamData(stream, (nint)samples, block.Length * sizeof(float));
                SDL_Delay(3);
            }
            SDL_DestroyAudioStream(stream);
        }
        catch (Exception fault)
        {
            Log.Error($"[Sound] the game goes on in silence: {fault}");
        }
    }

    /// Waits for a loudspeaker as long as there is none. Later changes are followed by the library.
    SDL_AudioStream* Open()
    {
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
        {
            Log.Warn($"[Sound] this machine has none, the game goes on in silence: {SDL_GetError()}");
            return null;
        }
        bool told = false;
        while (!isOver)
        {
            var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = 2, freq = SoundFile.Rate };
            var stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, null, 0);
            if (stream != null)
            {
                SDL_ResumeAudioStreamDevice(stream);
                return stream;
            }
            if (!told) Log.Warn($"[Sound] no loudspeaker yet, the game goes on in silence: {SDL_GetError()}");
            told = true;
            news.WaitOne();
        }
        return null;
    }

    public void Dispose()
    {
        isOver = true;
        news.Set();
        // A driver that hangs must not keep the player from leaving.
        thread.Join(500);
    }
}
