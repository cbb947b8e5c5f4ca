// The help site's script. The app says after the "#" what to show: "android/fr/category/4/entry/81/", then its record.

const [, language = 'en', entry, encoded = ''] = /^#\w+\/([\w-]+)\/(?:category\/\d+\/entry\/(\w+)\/)?(.*)$/.exec(location.hash) ?? [];
const { email, message, ...record } = readRecord();

/** @type {(selector: string) => any} */
const find = (selector) => document.querySelector(selector);

function readRecord() {
  try {
    const read = JSON.parse(decodeURI(encoded));
    return { ...read, message: decodeURIComponent(read.message ?? '') };
  } catch {
    return {};
  }
}

function showPage() {
  const known = document.getElementById(`in-${language}`) ? language : 'en';
  document.documentElement.lang = known;
  document.body.append(find(`#in-${known}`).content);
  document.title = `${find('h1').textContent} – KavaTrilo`;
  // A browser lets a page close itself only while it is the only one in its tab's history.
  find('#close').onclick = (/** @type {Event} */ tap) => {
    tap.preventDefault();
    location.replace(`closeFaq#any/${known}/`);
  };
}

function fillForm() {
  find('[name=email]').value = email ?? '';
  find('[name=message]').value = message ?? '';
  const lines = Object.entries(record).map(([name, value]) => `${name}: ${value}`);
  find('#record pre').textContent = lines.join('\n');
  find('#record').hidden = lines.length === 0;
  find('form').onsubmit = send;
}

/** What was asked for comes first: the form above the answers, an answer above the others. */
function showEntry() {
  const asked = document.getElementById(`entry-${entry}`);
  if (!asked) return;
  asked.parentElement?.querySelector(asked.localName)?.before(asked);
  if (asked instanceof HTMLDetailsElement) asked.open = true;
}

/** @param {Event} submit */
async function send(submit) {
  submit.preventDefault();
  find('#failed').hidden = find('#tooMany').hidden = true;
  find('form .btn').disabled = true;
  const body = JSON.stringify({ ...Object.fromEntries(new FormData(find('form'))), record });
  const address = location.pathname.replace(/\/+$/, '/contact');
  const answer = await fetch(address, { method: 'POST', headers: { 'Content-Type': 'application/json' }, body }).catch(() => null);
  find('form .btn').disabled = false;
  if (answer?.status === 201) thank();
  else find(answer?.status === 429 ? '#tooMany' : '#failed').hidden = false;
}

function thank() {
  find('form').hidden = true;
  find('#sent').hidden = false;
  find('#sent').focus();
}

function leave() {
  find('main').hidden = find('#close').hidden = true;
  find('#closed').hidden = false;
  close();
}

showPage();
fillForm();
showEntry();
if (location.pathname.endsWith('/closeFaq')) leave();
